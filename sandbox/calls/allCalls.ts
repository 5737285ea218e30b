// The table of endpoints that the stand-in answers.

import type { Cloud } from '../state/cloud.ts';
import { accountCalls } from './account.ts';
import { billOptionCalls } from './billOptions.ts';
import { billCalls } from './bills.ts';
import { counterCalls } from './counter.ts';
import { customerCalls } from './customers.ts';
import type { Endpoint } from './endpoint.ts';
import { ledgerCalls } from './ledger.ts';
import { listCalls } from './lists.ts';
import { onlineOrderCalls } from './onlineOrders.ts';
import { productCalls } from './products.ts';
import { pullCalls } from './pull.ts';
import { receiptCalls } from './receipts.ts';
import { settingCalls } from './settings.ts';
import { signInCalls } from './signIn.ts';
import { staffCalls } from './staff.ts';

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
    ...billOptionCalls(cloud),
    ...productCalls(cloud),
    ...settingCalls(cloud),
    ...staffCalls(cloud),
    ...onlineOrderCalls(cloud),
  ];
}
