import { Minus, Plus, Printer } from 'lucide-react';
import { type Ref, useState } from 'react';
import type { PaperSize } from '../../../../base/receipt/receiptForms.ts';
import { Button } from '../../../../kit/keys/Button.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { PaperSheet } from '../../../../printing/PaperSheet.tsx';
import type { ReceiptTemplateProps } from '../../paper/receiptTemplate.ts';
import { receiptTemplateFor } from '../../paper/receiptTemplates.tsx';
import './preview.css';

export interface ReceiptPreviewProps extends ReceiptTemplateProps {
  readonly receiptSize: PaperSize;
  /** Gets what a test prints. */
  readonly printRef: Ref<HTMLDivElement>;
  /** Blank lines that this computer adds to whatever it prints, so they are no part of the receipt. */
  readonly endLines?: number;
}

const ZOOM_STEPS = [70, 80, 90, 100, 110, 120, 140] as const; // %
const REAL_SIZE = ZOOM_STEPS.indexOf(100);

/** The receipt as it will come out of the printer, under whatever is being set. */
export function ReceiptPreview({ printRef, endLines = 0, ...receipt }: ReceiptPreviewProps) {
  const { t } = useLanguage();
  const [step, setStep] = useState(REAL_SIZE);
  const Template = receiptTemplateFor(receipt.settings.templateId);
  const paper = receipt.receiptSize;
  const zoom = ZOOM_STEPS[step] ?? 100;
  return (
    <>
      <div className="live-receipt">
        <header>
          <Printer />
          <h2>{t('receipt.livePreview')}</h2>
          <Button kind="text" size="row" aria-label="−" disabled={step === 0} onClick={() => setStep(step - 1)}>
            <Minus />
          </Button>
          <Button kind="text" size="row" className="num" onClick={() => setStep(REAL_SIZE)}>
            {zoom}%
          </Button>
          <Button
            kind="text"
            size="row"
            aria-label="+"
            disabled={step === ZOOM_STEPS.length - 1}
            onClick={() => setStep(step + 1)}
          >
            <Plus />
          </Button>
          <span className="tag num">{paper.key}</span>
        </header>
        <div className="slot">{t('receipt.thermal')}</div>
        {/* biome-ignore lint/a11y/noNoninteractiveTabindex: a long receipt is scrolled by keyboard too */}
        <section className="roll" tabIndex={0} aria-label={t('receipt.livePreview')}>
          <div style={{ zoom: `${zoom}%` }}>
            <div className="sheet-of-paper">
              <PaperSheet paper={paper} printRef={printRef}>
                <Template {...receipt} />
              </PaperSheet>
              {Array.from({ length: Math.max(0, Math.trunc(endLines) || 0) }, (_, at) => (
                // biome-ignore lint/suspicious/noArrayIndexKey: they are blank
                <div key={at} className="blank">
                  &nbsp;
                </div>
              ))}
            </div>
            <div className="torn" />
          </div>
        </section>
      </div>
      <p className="live-hint">{t('receipt.changesReflect')}</p>
    </>
  );
}
