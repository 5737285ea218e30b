import { Trash2, TriangleAlert } from 'lucide-react';
import { useLayoutEffect, useRef } from 'react';
import { paymentTypeDisplayName } from '../../../../rules/shop/billing/payment/paymentTypes.ts';
import type { PaymentLine } from '../../../../rules/shop/billing/payment/tender.ts';
import { type Customer, customerPhoneOf } from '../../../../rules/shop/customers/customerRecord.ts';
import { useMoney } from '../../../base/ShopProvider.tsx';
import { classNames } from '../../../kit/base/classNames.ts';
import { IconButton } from '../../../kit/buttons/IconButton.tsx';
import { Avatar } from '../../../kit/data/Avatar.tsx';
import { Money } from '../../../kit/data/Money.tsx';
import { Badge } from '../../../kit/says/Badge.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { avatarColourOf } from '../../customers/avatarColour.ts';
import { PaymentMethodList } from './PaymentMethodList.tsx';
import type { PaymentMethodOption } from './paymentMethods.ts';
import type { TenderFigures } from './tenderFigures.ts';

export interface PaymentLinesPanelProps {
  readonly methods: readonly PaymentMethodOption[];
  readonly selectedMethod: number | null;
  readonly lines: readonly PaymentLine[];
  readonly activeLine: number | null;
  readonly figures: TenderFigures;
  readonly customer: Customer | null;
  /** Credit is chosen, but the bill has no customer. */
  readonly needsCustomer: boolean;
  /** Why the amounts don't allow the sale. */
  readonly problem: string | null;
  readonly onMethod: (id: number) => void;
  readonly onLine: (index: number) => void;
  readonly onRemove: (index: number) => void;
}

export function PaymentLinesPanel({
  methods,
  selectedMethod,
  lines,
  activeLine,
  figures,
  onMethod,
  ...rest
}: PaymentLinesPanelProps) {
  const { customer, needsCustomer, problem, onLine, onRemove } = rest;
  const { t } = useLanguage();
  const isConfirmed = figures.remaining + figures.untyped === 0 && !figures.nonCashOverBill;
  return (
    <>
      <header className="mh">
        <h2>{t('payment.paymentMethod')}</h2>
      </header>
      <PaymentMethodList options={methods} selected={selectedMethod} onSelect={onMethod} />
      <div className="plist">
        {needsCustomer && <Alert text={t('payment.creditRequiresCustomerProceed')} />}
        {lines.length > 0 && (
          <>
            <header>
              <h2>{t('payment.paymentLines')}</h2>
              {isConfirmed && <Badge kind="success">{t('payment.confirmed')}</Badge>}
            </header>
            <ol className="plines">
              {lines.map((line, at) => (
                <Line
                  key={line.id}
                  line={line}
                  no={at + 1}
                  name={methods.find(({ id }) => id === line.methodId)?.label ?? (line.label || line.method)}
                  isActive={at === activeLine}
                  onSelect={() => onLine(at)}
                  onRemove={() => onRemove(at)}
                />
              ))}
            </ol>
          </>
        )}
      </div>
      <Sums figures={figures} problem={problem} />
      {customer && <Payer customer={customer} />}
    </>
  );
}

const Alert = ({ text }: { readonly text: string }) => (
  <p className="doubt">
    <TriangleAlert />
    {text}
  </p>
);

interface LineProps {
  readonly line: PaymentLine;
  readonly no: number;
  readonly name: string;
  readonly isActive: boolean;
  readonly onSelect: () => void;
  readonly onRemove: () => void;
}

function Line({ line: { methodId, amount, note }, no, name, isActive, onSelect, onRemove }: LineProps) {
  const { t } = useLanguage();
  const money = useMoney();
  const isTyped = methodId !== null;
  const row = useRef<HTMLLIElement>(null);
  useLayoutEffect(() => {
    if (isActive) row.current?.scrollIntoView({ block: 'nearest' });
  }, [isActive]);
  return (
    <li className={classNames(isActive && 'sel')} ref={row}>
      <button type="button" className="line" aria-current={isActive || undefined} onClick={onSelect}>
        <span className="no">{no}</span>
        <b>
          <Money amount={money.formatMoney(amount)} />
        </b>
        <span className="grow way">
          {isTyped ? paymentTypeDisplayName(t, methodId, name) : t('payment.splitNoMethod')}
          {note !== '' && <small>{note}</small>}
        </span>
        <Badge kind={isTyped ? 'success' : 'warning'}>{t(isTyped ? 'payment.splitPaidTick' : 'payment.splitTapToPay')}</Badge>
      </button>
      <IconButton label={t('payment.splitCdRemove', { num: no })} onClick={onRemove}>
        <Trash2 />
      </IconButton>
    </li>
  );
}

function Sums({ figures, problem }: { readonly figures: TenderFigures; readonly problem: string | null }) {
  const { t } = useLanguage();
  const money = useMoney();
  const { received, credit, creditSplit, remaining, untyped, changeDue } = figures;
  const left = remaining + untyped; // parts without a payment type are not paid yet
  const settled = creditSplit.credit > 0 ? t('payment.remaining') : t('payment.fullyPaid');
  const row = (name: string, amount: number, className?: string) => (
    <div className={className}>
      <dt>{name}</dt>
      <dd>
        <Money amount={money.formatMoney(amount)} />
      </dd>
    </div>
  );
  return (
    <dl className="reckoning">
      {row(t('payment.paid'), received - untyped)}
      {credit > 0 && row(t('reports.dailyCredit'), credit)}
      {left === 0 ? row(`✓ ${settled}`, left, 'okk') : row(t('payment.remaining'), left, 'left')}
      {problem !== null && <Alert text={problem} />}
      {changeDue > 0 && row(t('payment.change'), changeDue, 'sum')}
    </dl>
  );
}

function Payer({ customer }: { readonly customer: Customer }) {
  const { t } = useLanguage();
  const name = customer.displayName;
  return (
    <div className="who">
      <Avatar letters={([...name][0] ?? '?').toUpperCase()} colour={avatarColourOf(name)} />
      <div className="grow">
        <div className="cut" dir="auto">
          <b>{name}</b>
        </div>
        <div className="cut muted s">
          <bdi>{customerPhoneOf(customer) || t('payment.noPhone')}</bdi>
        </div>
      </div>
    </div>
  );
}
