import { Minus, Plus, Printer } from 'lucide-react';
import { type RefObject, useRef, useState } from 'react';
import type { PaperSize } from '../../../../base/receipt/receiptForms.ts';
import { Button } from '../../../../kit/buttons/Button.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { PaperSheet } from '../../../../printing/PaperSheet.tsx';
import type { ReceiptTemplateProps } from '../../paper/receiptTemplate.ts';
import { receiptTemplateFor } from '../../paper/receiptTemplates.tsx';
import { ChangeInSight } from './ChangeInSight.tsx';
import './preview.css';

export interface ReceiptPreviewProps extends ReceiptTemplateProps {
  readonly receiptSize: PaperSize;
  /** Receives the element that a test print takes. */
  readonly printRef: RefObject<HTMLDivElement | null>;
  /** Blank lines that this computer adds to everything it prints, so they are no part of the receipt. */
  readonly endLines?: number;
}

const PREVIEW_ZOOM_STEPS = [70, 80, 90, 100, 110, 120, 140] as const; // %
const USUAL_STEP = PREVIEW_ZOOM_STEPS.indexOf(100);

const PX_PER_MM = 96 / 25.4;
const BORDER = 12; // px of white beside the printed area
const ROOM = 296; // px, the width of the panel at its narrowest

/** A roll is shown in its real size. A whole page is scaled down to the panel's width, or only a third of it would be seen. */
const sizeOf = ({ width }: PaperSize) => Math.min(1, ROOM / (width * PX_PER_MM + BORDER));

/** The receipt as the printer will print it with the settings on the page. */
export function ReceiptPreview({ printRef, endLines = 0, ...receipt }: ReceiptPreviewProps) {
  const { t } = useLanguage();
  const [step, setStep] = useState(USUAL_STEP);
  const roll = useRef<HTMLElement>(null);
  const parts = () => [
    ...(printRef.current?.querySelector('.receipt')?.children ?? []),
    ...(roll.current?.querySelectorAll('.blank') ?? []),
  ];
  const Template = receiptTemplateFor(receipt.settings.templateId);
  const paper = receipt.receiptSize;
  const zoom = PREVIEW_ZOOM_STEPS[step] ?? 100;
  return (
    <>
      <div className="live-receipt">
        <header>
          <Printer />
          <h2>{t('receipt.livePreview')}</h2>
          <Button kind="text" size="row" aria-label="−" disabled={step === 0} onClick={() => setStep(step - 1)}>
            <Minus />
          </Button>
          <Button kind="text" size="row" className="num" onClick={() => setStep(USUAL_STEP)}>
            {zoom}%
          </Button>
          <Button
            kind="text"
            size="row"
            aria-label="+"
            disabled={step === PREVIEW_ZOOM_STEPS.length - 1}
            onClick={() => setStep(step + 1)}
          >
            <Plus />
          </Button>
          <span className="tag num">{paper.key}</span>
        </header>
        <div className="slot">{t('receipt.thermal')}</div>
        {/* biome-ignore lint/a11y/noNoninteractiveTabindex: a long receipt is scrolled by keyboard too */}
        <section ref={roll} className="roll" tabIndex={0} aria-label={t('receipt.livePreview')}>
          <div style={{ zoom: (zoom / 100) * sizeOf(paper) }}>
            <div className="sheet-of-paper">
              <PaperSheet paper={paper} printRef={printRef}>
                <Template {...receipt} />
                <ChangeInSight changed={JSON.stringify([receipt.settings, endLines])} roll={() => roll.current} parts={parts} />
              </PaperSheet>
              {Array.from({ length: Math.max(0, Math.trunc(endLines) || 0) }, (_, at) => (
                // biome-ignore lint/suspicious/noArrayIndexKey: the lines are blank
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
