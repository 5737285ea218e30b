import { ArrowLeft } from 'lucide-react';
import { useMoney } from '../../base/ShopProvider.tsx';
import { useSaid } from '../../base/useSaid.tsx';
import { Sheet } from '../../frame/pages/Sheet.tsx';
import { Button } from '../../kit/buttons/Button.tsx';
import { Field } from '../../kit/fields/Field.tsx';
import { MoneyInput } from '../../kit/fields/MoneyInput.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import type { OpeningDesk, OpeningView } from './openingDesk.ts';

export interface OpenRegisterProps {
  readonly desk: OpeningDesk;
  readonly view: OpeningView;
  readonly mayOpen: boolean;
  readonly onOpened: () => void;
  readonly onBack: () => void;
}

export function OpenRegister({ desk, view: { cash, problem, busy }, mayOpen, onOpened, onBack }: OpenRegisterProps) {
  const { t } = useLanguage();
  const say = useSaid();
  const money = useMoney();
  return (
    <Sheet>
      <form
        className="count-up small"
        onSubmit={(event) => {
          event.preventDefault();
          if (mayOpen) void desk.openRegister(onOpened);
        }}
      >
        <p>{t('shift.noActiveShiftHint')}</p>
        <Field label={t('shift.openingCashBalance')} help="" error={problem && say(problem)}>
          <MoneyInput
            className="sum"
            currency={money.currencySymbol()}
            value={cash}
            onChange={desk.type}
            min={0}
            step={Number(money.moneyStep())}
            placeholder={money.zeroMoneyText()}
            autoFocus
          />
        </Field>
        <div className="ends">
          <Button kind="outline" disabled={busy} onClick={onBack}>
            <ArrowLeft />
            {t('common.back')}
          </Button>
          {mayOpen && (
            <Button kind="next" type="submit" busy={busy} busyText={t('shift.opening')}>
              {t('shift.openRegister')}
            </Button>
          )}
        </div>
      </form>
    </Sheet>
  );
}
