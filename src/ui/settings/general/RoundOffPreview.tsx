import { RoundOffMode, roundOffModeOf, roundOffPreview } from '../../../rules/shop/billing/roundOff.ts';
import { roundOffLabel } from '../../base/numbers/roundOffLabel.ts';
import { useMoney } from '../../base/ShopProvider.tsx';
import { Select } from '../../kit/choices/Select.tsx';
import { SettingsRow } from '../../kit/choices/SettingsRow.tsx';
import { SumList } from '../../kit/sell/SumList.tsx';
import type { TextKey } from '../../locales/english/dictionary.ts';
import { useLanguage } from '../../locales/LanguageProvider.tsx';

export interface RoundOffPreviewProps {
  readonly value: RoundOffMode;
  readonly onChange: (mode: RoundOffMode) => void;
  readonly disabled?: boolean;
}

const LABELS: Readonly<Record<RoundOffMode, TextKey>> = {
  [RoundOffMode.OFF]: 'settings.roundOffOff',
  [RoundOffMode.NEAREST_1]: 'settings.roundOffNearest1',
  [RoundOffMode.NEAREST_050]: 'settings.roundOffNearest050',
  [RoundOffMode.DOWN_1]: 'settings.roundOffDown1',
  [RoundOffMode.UP_1]: 'settings.roundOffUp1',
};

/** The choice of rounding, with an example in the shop's own currency. */
export function RoundOffPreview({ value, onChange, disabled = false }: RoundOffPreviewProps) {
  const { t } = useLanguage();
  const { formatMoney, signedAmount, hasAmount, currencySymbol, getMoneyDecimals } = useMoney();
  const decimals = getMoneyDecimals();
  const { itemsTotal, tax, roundOff, total } = roundOffPreview(value, decimals);
  const isRounded = hasAmount(roundOff);
  return (
    <>
      <SettingsRow label={t('settings.roundOff')} helpText={t('settings.roundOffHelp')}>
        <Select
          value={String(value)}
          onChange={(chosen) => onChange(roundOffModeOf(chosen))}
          options={Object.values(RoundOffMode).map((mode) => ({
            value: String(mode),
            text: roundOffLabel(t(LABELS[mode]), currencySymbol(), decimals),
          }))}
          disabled={disabled}
        />
      </SettingsRow>
      <section className="example" aria-live="polite">
        <h3>{t('settings.roundOffExample')}</h3>
        <SumList
          rows={[
            { label: t('settings.roundOffItemsTotal'), amount: formatMoney(itemsTotal) },
            { label: t('settings.roundOffTax'), amount: formatMoney(tax) },
            ...(isRounded ? [{ label: t('settings.roundOffLine'), amount: signedAmount(roundOff), bad: roundOff < 0 }] : []),
          ]}
          total={{ label: t('settings.roundOffBillTotal'), amount: formatMoney(total) }}
        />
        {!isRounded && <p>{t('settings.roundOffNoLine')}</p>}
      </section>
    </>
  );
}
