import { useState } from 'react';
import type { Charge } from '../../../../rules/shop/products/optionRecords.ts';
import type { CartCharge } from '../../../base/bills/storedBills.ts';
import { useMoney } from '../../../base/ShopProvider.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { Money } from '../../../kit/data/Money.tsx';
import { Dialog } from '../../../kit/over/Dialog.tsx';
import { ErrorAlert } from '../../../kit/says/ErrorAlert.tsx';
import { PickRow } from '../../../kit/sell/PickRow.tsx';
import { SumList } from '../../../kit/sell/SumList.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { chargeAmount, chargeProblemOf, chargeRowsOf, chargesTotal, tickedCharges, toggledCharge } from './chargeChoice.ts';
import './dialogs.css';

export interface ExtraChargesDialogProps {
  /** All charges of the shop. */
  readonly availableCharges: readonly Charge[];
  readonly appliedCharges: readonly CartCharge[];
  /** The bill's `grossPrice`. */
  readonly subtotal: number;
  readonly onApply: (charges: readonly CartCharge[]) => void;
  readonly onClose: () => void;
  /** Whether a charge that is on the bill may be taken off. */
  readonly canRemove?: boolean;
}

/** Rendered only while it is open. */
export function ExtraChargesDialog({
  availableCharges,
  appliedCharges,
  subtotal,
  onApply,
  onClose,
  canRemove = true,
}: ExtraChargesDialogProps) {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  const [rows, setRows] = useState(() => chargeRowsOf(availableCharges, appliedCharges));
  const [problem, setProblem] = useState<string | null>(null);

  const toggle = (key: string) => {
    const next = toggledCharge(rows, key, canRemove);
    setProblem(next ? null : t('common.noActionPermission'));
    if (next) setRows(next);
  };
  const apply = () => {
    const found = chargeProblemOf(rows, subtotal);
    if (found) setProblem(t(found.key, 'name' in found ? { name: found.name } : {}));
    else onApply(tickedCharges(rows));
  };
  const total = chargesTotal(rows, subtotal);
  return (
    <Dialog
      open
      onClose={onClose}
      className="bill-dialog"
      title={t('billing.extraCharges')}
      onSubmit={apply}
      footer={
        <>
          <Button kind="outline" onClick={onClose}>
            {t('common.cancel')}
          </Button>
          <Button kind="next" type="submit">
            {t('billing.applyCharges')}
          </Button>
        </>
      }
    >
      {rows.length === 0 && <p className="muted">{t('billing.noChargesConfigured')}</p>}
      {rows.length > 0 && (
        <section>
          {rows.map((row) => (
            <PickRow
              key={row.key}
              checked={row.isTicked}
              onChange={() => toggle(row.key)}
              name={<b>{row.charge.name}</b>}
              help={
                <>
                  {t(row.isPercentage ? 'columns.percentage' : 'billing.fixedAmount')} ·{' '}
                  {row.isPercentage ? `${row.value}%` : <Money amount={formatMoney(row.value)} />}
                </>
              }
            >
              <b>
                <Money amount={formatMoney(chargeAmount(row, subtotal))} />
              </b>
            </PickRow>
          ))}
        </section>
      )}
      {problem && <ErrorAlert>{problem}</ErrorAlert>}
      {rows.length > 0 && (
        <SumList
          rows={[
            { label: t('billing.orderSubtotal'), amount: formatMoney(subtotal) },
            ...rows
              .filter(({ isTicked }) => isTicked)
              .map((row) => ({ label: row.charge.name, amount: `+${formatMoney(chargeAmount(row, subtotal))}` })),
          ]}
          total={{ label: t('billing.totalExtraCharges'), amount: formatMoney(total), bad: total > subtotal }}
        />
      )}
    </Dialog>
  );
}
