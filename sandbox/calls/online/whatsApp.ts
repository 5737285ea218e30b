// Whether the shop writes to its customers by WhatsApp.

import { numberOf } from '../../../src/rules/values.ts';
import type { Cloud } from '../../state/cloud.ts';
import { flagOf } from '../../values.ts';
import type { Call, Endpoint } from '../endpoint.ts';
import { mayAny } from '../permission.ts';
import { fieldRefusal, success } from '../replies.ts';

const EDIT = ['ACCESS_BUSINESS_EDIT'] as const;
const MAX_DAYS = 30;

export function whatsAppCalls(cloud: Cloud): Endpoint[] {
  const answer = ({ user, business: { whatsApp } }: Call) => {
    const { enabled, billReceipt, dueReminder, dueReminderDays } = whatsApp;
    const setting = { enabled, billReceipt, dueReminder, dueReminderDays };
    return success({ setting, canEdit: mayAny(cloud, user, EDIT), isConfigured: true });
  };

  return [
    { method: 'GET', pattern: '/v1/WhatsApp/Setting', run: answer },
    {
      method: 'POST',
      pattern: '/v1/WhatsApp/Setting/Save',
      needs: EDIT,
      run(call) {
        const { business, body } = call;
        const dueReminderDays = numberOf(body.dueReminderDays);
        if (dueReminderDays < 1 || dueReminderDays > MAX_DAYS) return fieldRefusal('dueReminderDays', 'Choose 1 to 30 days');
        business.whatsApp = {
          ...business.whatsApp,
          enabled: flagOf(body.enabled),
          billReceipt: flagOf(body.billReceipt),
          dueReminder: flagOf(body.dueReminder),
          dueReminderDays,
        };
        return answer(call);
      },
    },
  ];
}
