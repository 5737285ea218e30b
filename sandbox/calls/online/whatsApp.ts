// Whether the shop writes to its customers by WhatsApp.

import { numberOf } from '../../../src/rules/values.ts';
import { flagOf } from '../../values.ts';
import type { Call, Endpoint } from '../endpoint.ts';
import { success } from '../replies.ts';

const answer = ({ business: { whatsApp } }: Call) => {
  const { credits: _, ...setting } = whatsApp;
  return success({ setting, canEdit: true, isConfigured: true });
};

export const whatsAppCalls = (): Endpoint[] => [
  { method: 'GET', pattern: '/v1/WhatsApp/Setting', run: answer },
  {
    method: 'POST',
    pattern: '/v1/WhatsApp/Setting/Save',
    needs: ['ACCESS_BUSINESS_EDIT'],
    run(call) {
      const { business, body } = call;
      business.whatsApp = {
        ...business.whatsApp,
        enabled: flagOf(body.enabled),
        billReceipt: flagOf(body.billReceipt),
        dueReminder: flagOf(body.dueReminder),
        dueReminderDays: numberOf(body.dueReminderDays),
      };
      return answer(call);
    },
  },
];
