import { Fragment, type ReactNode } from 'react';
import type { ShiftFigures } from '../../../../rules/shop/shifts/shiftRecord.ts';
import { shiftTakings, type Taking } from '../../../../rules/shop/shifts/shiftTakings.ts';
import { useMoney } from '../../../base/ShopProvider.tsx';
import { Sheet } from '../../../frame/pages/Sheet.tsx';
import { classNames } from '../../../kit/base/classNames.ts';
import { Money } from '../../../kit/data/Money.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';

/** Leads from the shift's sales to the money that was collected. */
export function ShiftTakingsCard({ figures, title }: { readonly figures: ShiftFigures; readonly title?: string }) {
  const { t } = useLanguage();
  const takings = shiftTakings(figures, useMoney().getMoneyDecimals());
  return (
    <Sheet flush title={title}>
      <ul className="rows takings">
        <TakingsRow label={t('shift.totalSales')} amount={takings.salesTotal} caption={<Entries entries={takings.paidNow} />} />
        <TakingsRow label={t('shift.givenOnCredit')} amount={takings.credit} muted />
        {takings.loyalty > 0 && (
          <TakingsRow
            label={t('shift.paidWithLoyalty')}
            amount={takings.loyalty}
            caption={t('shift.paidWithLoyaltyHint')}
            muted
          />
        )}
        {takings.refundsPaidBackTotal > 0 && (
          <TakingsRow
            label={t('shift.refundsPaidBack')}
            amount={takings.refundsPaidBackTotal}
            caption={<Entries entries={takings.refundsPaidBack} />}
            negative
          />
        )}
        <TakingsRow
          label={t('shift.dueReceived')}
          amount={takings.dueTotal}
          caption={<Entries entries={takings.duePayments} />}
        />
        <TakingsRow label={t('shift.collected')} amount={takings.collected} caption={t('shift.collectedHint')} strong />
      </ul>
    </Sheet>
  );
}

interface TakingsRowProps {
  readonly label: string;
  readonly amount: number;
  readonly caption?: ReactNode;
  readonly muted?: boolean;
  readonly strong?: boolean;
  readonly negative?: boolean;
}

function TakingsRow({ label, amount, caption, muted, strong, negative }: TakingsRowProps) {
  const { formatMoney } = useMoney();
  return (
    <li className={classNames(muted && 'quiet', strong && 'strong', negative && 'less')}>
      <div>
        <b>{label}</b>
        {caption && <small>{caption}</small>}
      </div>
      <span className="amt" dir="ltr">
        {negative && '−'}
        <Money amount={formatMoney(amount)} />
      </span>
    </li>
  );
}

/** "Cash ₹100.00 · Card ₹50.00" */
function Entries({ entries }: { readonly entries: readonly Taking[] }) {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  return entries.map(({ name, amount, isCash }, at) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: two payment types may share a name
    <Fragment key={at}>
      {at > 0 && ' · '}
      <bdi>
        {isCash ? t('shift.cashType') : name || t('shift.otherType')} <Money amount={formatMoney(amount)} />
      </bdi>
    </Fragment>
  ));
}
