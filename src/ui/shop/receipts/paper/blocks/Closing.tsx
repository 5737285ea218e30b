// The end of a receipt: the shop's own closing texts, when it was printed and by whom.

import { useShop } from '../../../../base/ShopProvider.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import type { ReceiptTemplateProps } from '../receiptTemplate.ts';
import { useMoment } from './OrderRows.tsx';
import { Words } from './Words.tsx';

/** A text of the shop, line by line as it was typed. */
function TypedLines({ text }: { readonly text: string }) {
  return text.split('\n').map((line, at) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: the lines of a text have no other key
    <div key={at}>
      <Words>{line || '\u00a0'}</Words>
    </div>
  ));
}

export function ReceiptTerms({ heading, text }: { readonly heading: string; readonly text: string }) {
  return (
    <div className="receipt-terms">
      <b>{heading}</b>
      <TypedLines text={text} />
    </div>
  );
}

export function ReceiptFooter({ settings, cashierName }: Pick<ReceiptTemplateProps, 'settings' | 'cashierName'>) {
  const { t } = useLanguage();
  const { clock } = useShop();
  const momentOf = useMoment();
  return (
    <div className="receipt-footer">
      {settings.footer && <TypedLines text={settings.footer} />}
      {settings.showPrintedDate && (
        <div className="when">
          {t('receipt.printed')} <span className="num">{momentOf(new Date(clock.now()).toISOString())}</span>
        </div>
      )}
      {settings.showCashierName && cashierName && (
        <div className="when">
          {t('receipt.cashier')}: <Words>{cashierName}</Words>
        </div>
      )}
    </div>
  );
}

export function ExtraLines({ settings: { extraLinePrintEnd = 0 } }: Pick<ReceiptTemplateProps, 'settings'>) {
  return Array.from({ length: Math.max(0, Math.trunc(extraLinePrintEnd) || 0) }, (_, at) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: the lines are blank
    <div key={at} className="receipt-end-line">
      &nbsp;
    </div>
  ));
}
