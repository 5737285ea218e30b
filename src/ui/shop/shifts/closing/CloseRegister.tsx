import { Lock } from 'lucide-react';
import { type KeyboardEvent, useRef } from 'react';
import type { ShiftFigures } from '../../../../rules/shop/shifts/shiftRecord.ts';
import { type CashDifference, cashDifference } from '../../../../rules/shop/shifts/shiftTakings.ts';
import { numberOf } from '../../../../rules/values.ts';
import { useMoney } from '../../../base/ShopProvider.tsx';
import { useDesktopText } from '../../../base/useDesktopText.tsx';
import { useSaid } from '../../../base/useSaid.tsx';
import { Sheet } from '../../../frame/pages/Sheet.tsx';
import { classNames } from '../../../kit/base/classNames.ts';
import { Button } from '../../../kit/buttons/Button.tsx';
import { MoneyFigure } from '../../../kit/data/MoneyFigure.tsx';
import { Field } from '../../../kit/fields/Field.tsx';
import { MoneyInput } from '../../../kit/fields/MoneyInput.tsx';
import { TextArea } from '../../../kit/fields/TextArea.tsx';
import { Banner } from '../../../kit/says/Banner.tsx';
import { ErrorAlert } from '../../../kit/says/ErrorAlert.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { Difference } from '../figures/Difference.tsx';
import { ShiftTakingsCard } from '../figures/ShiftTakingsCard.tsx';
import type { ClosingDesk, ClosingView } from './closingDesk.ts';

export interface CloseRegisterProps {
  readonly figures: ShiftFigures | null;
  readonly desk: ClosingDesk;
  readonly view: ClosingView;
  readonly mayClose: boolean;
  readonly onClosed: Parameters<ClosingDesk['closeRegister']>[0];
}

const WHY = { short: 'shift.whyShort', over: 'shift.whyOver', exact: 'shift.notesOptional' } as const;

export function CloseRegister({ figures, desk, view, mayClose, onClosed }: CloseRegisterProps) {
  const { t } = useLanguage();
  const say = useSaid();
  const { say: sayDesktop } = useDesktopText();
  const money = useMoney();
  const closeButton = useRef<HTMLButtonElement>(null);
  const { cash, notes, problem, busy } = view;
  const difference =
    cash === '' || !figures ? null : cashDifference(numberOf(cash), figures.totalExpectedCashAmount, money.getMoneyDecimals());
  const isCountWrong = problem === 'shift.enterCountedCash';
  // Enter only moves on to the Close button: a scanner that reads into this field ends with Enter too, and the difference must be seen first.
  const toCloseButton = (event: KeyboardEvent) => {
    if (event.key !== 'Enter') return;
    event.preventDefault();
    closeButton.current?.focus();
  };
  return (
    <div className={classNames('two', !figures && 'untold')}>
      {figures ? <ShiftTakingsCard figures={figures} /> : <Banner>{sayDesktop('desktop.shiftFiguresMissing')}</Banner>}
      <Sheet>
        <div className="count-up">
          {figures && (
            <div className="readout owed" data-uncovered="whole">
              <span>{t('shift.cashExpectedInDrawer')}</span>
              <MoneyFigure amount={money.formatMoney(figures.totalExpectedCashAmount)} />
            </div>
          )}
          <Field label={t('shift.countedCashDrawer')} error={isCountWrong && t('shift.enterCountedCash')}>
            <MoneyInput
              className="sum"
              currency={money.currencySymbol()}
              value={cash}
              onChange={(typed) => desk.set({ cash: typed })}
              onKeyDown={toCloseButton}
              min={0}
              step={Number(money.moneyStep())}
              placeholder={money.zeroMoneyText()}
              autoFocus
            />
          </Field>
          {difference && <CountedDifference difference={difference} />}
          <Field label={t(WHY[difference?.kind ?? 'exact'])}>
            <TextArea
              rows={2}
              value={notes}
              onChange={(words) => desk.set({ notes: words })}
              placeholder={t('shift.closingNotesPlaceholder')}
            />
          </Field>
          {problem && !isCountWrong && <ErrorAlert>{say(problem)}</ErrorAlert>}
          {mayClose && (
            <Button
              ref={closeButton}
              kind="next"
              busy={busy}
              busyText={t('shift.closing')}
              onClick={() => void desk.closeRegister(onClosed)}
            >
              <Lock />
              {t('shift.closeRegisterEndShift')}
            </Button>
          )}
        </div>
      </Sheet>
    </div>
  );
}

function CountedDifference({ difference }: { readonly difference: CashDifference }) {
  const { t } = useLanguage();
  const { kind } = difference;
  return (
    <div className={classNames('diff', kind)} role="status">
      {kind !== 'exact' && <em>{t(kind === 'short' ? 'shift.shortLabel' : 'shift.overLabel')}</em>}
      <span>{t('shift.difference')}</span>
      <b>
        <Difference difference={difference} />
      </b>
    </div>
  );
}
