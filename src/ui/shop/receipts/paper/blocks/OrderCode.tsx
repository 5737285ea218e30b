// The bill's number as a barcode or QR code, to be scanned when the customer comes back with the receipt.

import type { ReceiptOrder } from '../../../../../rules/shop/receipts/receiptOrder.ts';
import { CodePicture } from '../../../../printing/CodePicture.tsx';
import { barcodeFor, qrCodeFor } from '../../../../printing/codes.ts';
import type { ReceiptTemplateProps } from '../receiptTemplate.ts';

const [BARCODE, QR] = [1, 2];
const BAR_HEIGHT = 35; // px

export const hasOrderCode = (
  { number }: Pick<ReceiptOrder, 'number'>,
  { showOrderBarCode }: ReceiptTemplateProps['settings'],
): boolean => number !== '' && (showOrderBarCode === BARCODE || showOrderBarCode === QR);

export interface OrderCodeProps extends Pick<ReceiptTemplateProps, 'settings' | 'receiptSize'> {
  readonly number: string;
}

export function OrderCode({ number, settings, receiptSize }: OrderCodeProps) {
  const { width } = receiptSize;
  const room = width - settings.paddingLeft - settings.paddingRight;
  const code = settings.showOrderBarCode === QR ? qrCodeFor(number, width) : barcodeFor(number, width, room, BAR_HEIGHT);
  return (
    <div className="receipt-barcode">
      {code && <CodePicture code={code} />}
      <span className="num">{number}</span>
    </div>
  );
}
