// The shop's details for the top of a receipt. The templates differ in what they print first, so each picks its lines from here.

import type { ReactNode } from 'react';
import { useTaxWord } from '../../../../base/useTaxWord.tsx';
import { taxNumberLabel } from '../../../../locales/taxWording.ts';
import type { ReceiptTemplateProps } from '../receiptTemplate.ts';
import { Words } from './Words.tsx';

export interface BusinessLines {
  /** Each is null when the shop doesn't want it or has none. */
  readonly logo: ReactNode;
  readonly name: string | null;
  readonly phone: string | null;
  readonly address: string | null;
  readonly taxNumber: ReactNode;
  readonly website: string | null;
}

export function useBusinessLines({ business, settings }: Pick<ReceiptTemplateProps, 'business' | 'settings'>): BusinessLines {
  const taxWord = useTaxWord();
  const shown = (isShown: boolean, text: string | undefined) => (isShown && text ? text : null);
  const { name, phone, address, city, taxNumber, website } = business ?? {};
  return {
    logo: settings.businessLogo ? <img src={settings.businessLogo} alt="" /> : null,
    name: shown(settings.showBusinessName, name),
    phone: shown(settings.showBusinessPhone, phone),
    address: shown(settings.showBusinessAddress, address) && [address, city].filter(Boolean).join(', '),
    taxNumber: shown(settings.showBusinessTaxDetail, taxNumber) && (
      <bdi>
        {taxNumberLabel(taxWord)}: <span className="num">{taxNumber}</span>
      </bdi>
    ),
    website: shown(settings.showBusinessWebSite, website),
  };
}

/** The top of the standard and the modern receipt. */
export function ReceiptHeader(receipt: Pick<ReceiptTemplateProps, 'business' | 'settings'>) {
  const { logo, name, phone, address, taxNumber, website } = useBusinessLines(receipt);
  const { receiptTitle } = receipt.settings;
  return (
    <div className="receipt-header">
      {logo}
      {receiptTitle && (
        <div className="receipt-title">
          <Words>{receiptTitle}</Words>
        </div>
      )}
      {name && (
        <div className="receipt-biz-name">
          <Words>{name}</Words>
        </div>
      )}
      {phone && (
        <div>
          <span className="num">{phone}</span>
        </div>
      )}
      {address && (
        <div>
          <Words>{address}</Words>
        </div>
      )}
      {taxNumber && <div>{taxNumber}</div>}
      {website && <div>{website}</div>}
    </div>
  );
}
