// Connects the updates of the program to the real file system, the real network and this build's keys.

import fs from 'node:fs';
import type { Clock } from '../../contracts/clock.ts';
import type { Environment } from '../config/runProfile.ts';
import { request } from '../net/httpClient.ts';
import { createAutoUpdate } from '../updates/autoUpdate.ts';
import { createHttpRange } from '../updates/httpRange.ts';
import { prepareInstall } from '../updates/installPlan.ts';
import { createJsonFileStore } from '../updates/jsonFileStore.ts';
import { DEFAULT_LINK_HOSTS, trustedKeys } from '../updates/publicKeys.ts';
import { createUpdateCheck } from '../updates/updateCheck.ts';
import type { UpdateServices } from './updateServices.ts';

export function createWorkerUpdates(clock: Clock, env: Environment): UpdateServices {
  return Object.freeze({
    createUpdateCheck: ({ stateFile, ...deps }) =>
      createUpdateCheck({
        ...deps,
        store: createJsonFileStore(fs, stateFile),
        platform: `${process.platform}-${process.arch}`,
        linkHosts: DEFAULT_LINK_HOSTS,
        clock,
      }),
    createAutoUpdate: ({ stateFile, ...deps }) =>
      createAutoUpdate({
        ...deps,
        fs,
        store: createJsonFileStore(fs, stateFile),
        keys: trustedKeys(deps.profile, env),
        fetch: createHttpRange(request),
        clock,
      }),
    prepareInstall,
  } satisfies UpdateServices);
}
