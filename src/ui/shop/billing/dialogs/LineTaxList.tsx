import { SettingsRow } from '../../../kit/choices/SettingsRow.tsx';
import { ToggleSwitch } from '../../../kit/choices/ToggleSwitch.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { type ShopTax, taxesInOrder } from './lineEdit.ts';

export interface LineTaxListProps {
  /** All taxes of the shop. */
  readonly taxes: readonly ShopTax[];
  readonly ticked: ReadonlySet<string>;
  readonly onToggle: (uuid: string) => void;
}

export function LineTaxList({ taxes, ticked, onToggle }: LineTaxListProps) {
  const { t } = useLanguage();
  if (taxes.length === 0) return <p className="muted">{t('billing.noTaxes')}</p>;
  return taxesInOrder(taxes, ticked).map(({ uuid, name, approachType, taxPercentage }, at) => (
    <SettingsRow
      key={uuid}
      label={
        <>
          {name || t('billing.taxN', { n: at + 1 })}{' '}
          <small>
            ({t(approachType === 0 ? 'billing.included' : 'billing.excluded')}) <span className="num">{taxPercentage}%</span>
          </small>
        </>
      }
    >
      <ToggleSwitch checked={ticked.has(uuid)} onChange={() => onToggle(uuid)} />
    </SettingsRow>
  ));
}
