// Sends a customer's copy of a bill by e-mail, by WhatsApp, or as a file. Nothing leaves the sandbox; its log of calls shows what
// would have been sent.

import { numberOf } from '../../../src/rules/values.ts';
import { pdfOf } from '../../pdf.ts';
import type { Cloud } from '../../state/cloud.ts';
import type { Stored } from '../../state/records.ts';
import { idOf, textOf } from '../../values.ts';
import type { Call, Endpoint, Reply } from '../endpoint.ts';
import { fieldRefusal, notFound, refuse, success } from '../replies.ts';

const NEEDS = ['ACCESS_BILL_VIEW', 'ACCESS_BILL_VIEW_ALL', 'ACCESS_POS'] as const;

export function sentReceiptCalls(cloud: Cloud): Endpoint[] {
  const ofBill = (name: string, run: (bill: Stored<'bill'>, call: Call) => Reply): Endpoint => ({
    method: 'POST',
    pattern: `/v3/Sales/Order/${name}`,
    needs: NEEDS,
    run(call) {
      const bill = cloud.tables.bill.byId(call.business.businessId, idOf(call.body.salesOrderId));
      return bill ? run(bill, call) : notFound();
    },
  });

  return [
    ofBill('SendReceipt', (_, { body }) =>
      textOf(body.email).includes('@') ? success() : fieldRefusal('email', 'Please enter a valid email'),
    ),
    ofBill('SendWhatsAppReceipt', (_, { business, body }) => {
      if (textOf(body.mobileNumber) === '') return fieldRefusal('mobileNumber', 'Mobile number is required');
      if (!business.whatsApp.enabled) return refuse('WhatsApp messages are turned off.');
      if (business.whatsApp.credits < 1) return refuse('No WhatsApp credits left. Please recharge.');
      business.whatsApp = { ...business.whatsApp, credits: business.whatsApp.credits - 1 };
      return success({ remainingBalance: business.whatsApp.credits });
    }),
    ofBill('Download', ({ fields }) => {
      const { receiptNumber, body } = fields;
      const file = pdfOf(`Receipt ${receiptNumber}: ${numberOf(body.netPrice).toFixed(2)}`);
      return success({
        content: Buffer.from(file).toString('base64'),
        contentType: 'application/pdf',
        fileName: `Receipt-${receiptNumber}.pdf`,
      });
    }),
  ];
}
