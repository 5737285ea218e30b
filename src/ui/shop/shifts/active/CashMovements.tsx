import { Printer } from 'lucide-react';
import { useRef, useState } from 'react';
import type { CashMovement } from '../../../../rules/shop/shifts/shiftRecord.ts';
import { useDates, useMoney } from '../../../base/ShopProvider.tsx';
import { Sheet } from '../../../frame/pages/Sheet.tsx';
import { IconButton } from '../../../kit/buttons/IconButton.tsx';
import { Money } from '../../../kit/data/Money.tsx';
import { EmptyState } from '../../../kit/empty/EmptyState.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { useSlips } from '../slips/useSlips.tsx';

export interface CashMovementsProps {
  readonly movements: readonly CashMovement[];
  readonly shiftNumber: number | null;
}

export function CashMovements({ movements, shiftNumber }: CashMovementsProps) {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  const { formatDateTime } = useDates();
  const slips = useSlips();
  const [printing, setPrinting] = useState<string | null>(null);
  const isPrinting = useRef(false); // a ref, because a second click may come before the buttons are rendered as disabled

  const print = async (key: string, movement: CashMovement) => {
    if (isPrinting.current) return;
    isPrinting.current = true;
    setPrinting(key);
    await slips.printCashSlip(movement, shiftNumber);
    isPrinting.current = false;
    setPrinting(null);
  };

  if (movements.length === 0) {
    return (
      <Sheet title={t('shift.cashMovements')}>
        <EmptyState compact title={t('shift.noCashMovements')} />
      </Sheet>
    );
  }
  return (
    <Sheet title={t('shift.cashMovements')} flush>
      <table className="data-table moves">
        <thead>
          <tr>
            <th scope="col">{t('shift.time')}</th>
            <th scope="col">{t('columns.type')}</th>
            <th scope="col" className="n">
              {t('shift.amount')}
            </th>
            <th scope="col" aria-label={t('payment.print')} />
          </tr>
        </thead>
        <tbody>
          {movements.map((movement, at) => {
            const { isIn, comment } = movement;
            const key = movement.uuid || String(at);
            return (
              <tr key={key}>
                <td>
                  {formatDateTime(movement.paymentDate)}
                  {comment !== null && (
                    <small>
                      <bdi>{comment}</bdi>
                    </small>
                  )}
                </td>
                <td>
                  <b className={isIn ? 'good' : 'bad'}>{t(isIn ? 'shift.payIn' : 'shift.payOut')}</b>
                </td>
                <td className="n">
                  <b>
                    <Money amount={formatMoney(movement.amount)} />
                  </b>
                </td>
                <td>
                  <IconButton
                    label={t('payment.print')}
                    size="row"
                    busy={printing === key}
                    disabled={printing !== null && printing !== key}
                    onClick={() => void print(key, movement)}
                  >
                    <Printer />
                  </IconButton>
                </td>
              </tr>
            );
          })}
        </tbody>
      </table>
    </Sheet>
  );
}
