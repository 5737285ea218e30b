// A customer's copy of a bill: by e-mail, by WhatsApp, or as a file. Nothing leaves the sandbox; the log of its calls shows what would have.

import { numberOf } from '../../../src/rules/values.ts';
import type { Cloud } from '../../state/cloud.ts';
import type { Stored } from '../../state/records.ts';
import { idOf, textOf } from '../../values.ts';
import type { Call, Endpoint, Reply } from '../endpoint.ts';
import { fieldRefusal, notFound, refuse, success } from '../replies.ts';

const NEEDS = ['ACCESS_BILL_VIEW', 'ACCESS_BILL_VIEW_ALL', 'ACCESS_POS'];

/** One page with one line on it. */
function pdfOf(line: string): string {
  const text = `BT /F1 14 Tf 40 780 Td (${line.replace(/[^\w .:-]/g, '')}) Tj ET`;
  const objects = [
    '<</Type/Catalog/Pages 2 0 R>>',
    '<</Type/Pages/Kids[3 0 R]/Count 1>>',
    '<</Type/Page/Parent 2 0 R/MediaBox[0 0 595 842]/Contents 4 0 R/Resources<</Font<</F1 5 0 R>>>>>>',
    `<</Length ${text.length}>>stream\n${text}\nendstream`,
    '<</Type/Font/Subtype/Type1/BaseFont/Helvetica>>',
  ];
  let file = '%PDF-1.4\n';
  const places = objects.map((object, at) => {
    const place = file.length;
    file += `${at + 1} 0 obj${object}endobj\n`;
    return `${String(place).padStart(10, '0')} 00000 n \n`;
  });
  const size = objects.length + 1;
  const table = `xref\n0 ${size}\n0000000000 65535 f \n${places.join('')}trailer<</Size ${size}/Root 1 0 R>>\n`;
  return `${file}${table}startxref\n${file.length}\n%%EOF`;
}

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
