// The table of endpoints that the stand-in answers.

import type { Cloud } from '../state/cloud.ts';
import { accountCalls } from './account.ts';
import { billCalls } from './bills.ts';
import { counterCalls } from './counter.ts';
import { customerCalls } from './customers.ts';
import type { Endpoint } from './endpoint.ts';
import { ledgerCalls } from './ledger.ts';
import { listCalls } from './lists.ts';
import { onlineOrderCalls } from './onlineOrders.ts';
import { pullCalls } from './pull.ts';
import { receiptCalls } from './receipts.ts';
import { roleCalls } from './roles.ts';
import { signInCalls } from './signIn.ts';

export function allCalls(cloud: Cloud, log: (line: string) => void): readonly Endpoint[] {
  return [
    ...signInCalls(cloud, log),
    ...accountCalls(cloud),
    ...pullCalls(cloud),
    ...billCalls(cloud),
    ...counterCalls(cloud),
    ...customerCalls(cloud),
    ...ledgerCalls(cloud),
    ...receiptCalls(cloud),
    ...listCalls(cloud),
    ...roleCalls(cloud),
    ...onlineOrderCalls(cloud),
  ];
}
