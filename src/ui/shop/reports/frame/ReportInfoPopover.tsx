import { type CSSProperties, useId, useRef, useState } from 'react';
import { LEFT_TO_RIGHT } from '../../../base/numbers/bidi.ts';
import { useMoney } from '../../../base/ShopProvider.tsx';
import { Sheet } from '../../../frame/pages/Sheet.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { partsOfInfo, type ReportInfoScreen, reportInfoLines } from './reportInfo.ts';
import './report.css';

export interface ReportInfoPopoverProps {
  readonly screen: ReportInfoScreen;
  /** The figures that the screen shows now. */
  readonly fields?: readonly string[];
  readonly showLoyalty?: boolean;
  readonly style?: CSSProperties;
}

/** "How is this calculated?", answered in the page itself, so that the figures stay in sight. */
export function ReportInfoPopover({ screen, fields, showLoyalty = false, style }: ReportInfoPopoverProps) {
  const { t } = useLanguage();
  const { currencyPrefix } = useMoney();
  const [open, setOpen] = useState(false);
  const card = useId();
  const opener = useRef<HTMLButtonElement>(null);
  const lines = reportInfoLines(screen, t, { fields, showLoyalty, cur: LEFT_TO_RIGHT + currencyPrefix() });
  if (lines.length === 0) return null;
  const close = () => {
    setOpen(false);
    opener.current?.focus();
  };
  return (
    <div className="report-info" style={style}>
      <button ref={opener} type="button" className="how" aria-expanded={open} aria-controls={card} onClick={() => setOpen(!open)}>
        <span className="link">{t('reports.infoOpen')}</span>
      </button>
      <section id={card} aria-label={t('reports.infoTitle')} hidden={!open}>
        <Sheet
          title={t('reports.infoTitle')}
          end={
            <Button kind="outline" size="form" onClick={close}>
              {t('reports.infoClose')}
            </Button>
          }
        >
          <ul>
            {lines.map(({ field, text }) => {
              const [name, rest] = partsOfInfo(text);
              return (
                <li key={field} data-field={field}>
                  <b>{name}</b>
                  {rest}
                </li>
              );
            })}
          </ul>
        </Sheet>
      </section>
    </div>
  );
}
