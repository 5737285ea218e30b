import { useState } from 'react';
import { PAPER_SIZES, RECEIPT_TEMPLATES } from '../base/receipt/receiptForms.ts';
import { SAMPLE_BUSINESS_HEADER, sampleReceiptOrder } from '../base/receipt/sampleReceipt.ts';
import { ShopProvider } from '../base/ShopProvider.tsx';
import { LanguageProvider } from '../locales/LanguageProvider.tsx';
import { PaperSheet } from '../printing/PaperSheet.tsx';
import { receiptTemplateFor } from '../shop/receipts/paper/receiptTemplates.tsx';
import { openSample } from './bill/BillShop.tsx';
import { Example } from './Example.tsx';
import type { SectionProps } from './samples.ts';

const [ROLL] = PAPER_SIZES;
const PRINTED = '2026-12-30T08:12:00Z';

export function PaperSection({ language: lang }: SectionProps) {
  const [{ language, shop }] = useState(() => openSample(new URLSearchParams({ lang })));
  const settings = { ...shop.receipt.readReceiptSettings(), showBusinessName: true, showOrderBarCode: 1, footer: 'Thank you!' };
  return (
    <LanguageProvider language={language}>
      <ShopProvider shop={shop}>
        {RECEIPT_TEMPLATES.map(({ id }) => {
          const Template = receiptTemplateFor(id);
          return (
            <Example key={id} name="PaperSheet" kind={id}>
              <PaperSheet paper={ROLL!}>
                <Template
                  orderData={sampleReceiptOrder('91', PRINTED)}
                  business={SAMPLE_BUSINESS_HEADER}
                  settings={settings}
                  receiptSize={ROLL!}
                  cashierName="Asha"
                />
              </PaperSheet>
            </Example>
          );
        })}
      </ShopProvider>
    </LanguageProvider>
  );
}
