import type { QrDesign } from '../../../../rules/shop/online/store/qrDesign.ts';
import { qrSvg } from '../../../kit/codes/qrSvg.ts';
import { initialsOf } from './initials.ts';

/** Where a customer has scanned the code: on paper, or on the television. */
export type CodePlace = 'qr' | 'tv';

/** The QR code of a store in its own design, as SVG. Empty without a link, and for a link that no code can hold. */
export function storeCode(link: string, place: CodePlace, design: QrDesign, shopName: string): string {
  if (link === '') return '';
  try {
    return qrSvg(`${link}?src=${place}`, design, initialsOf(shopName));
  } catch (error) {
    console.error('No QR code could be made.', error);
    return '';
  }
}

export const withoutScheme = (address: string): string => address.replace(/^[a-z]+:\/\//i, '');
