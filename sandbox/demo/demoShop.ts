// The shop that a new owner of this program sees first.

import type { CloudDump } from '../state/cloud.ts';
import { demoBusinesses } from './businesses.ts';
import { groceryCatalog } from './groceryCatalog.ts';
import { DEMO_ROLES, demoUsers } from './people.ts';

export function demoShop(seed: number, _now: number): CloudDump {
  return {
    seed,
    tables: groceryCatalog(),
    businesses: demoBusinesses(),
    roles: DEMO_ROLES.map((role) => ({ ...role })),
    users: demoUsers(),
    grants: [],
  };
}
