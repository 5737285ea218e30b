import { useEffect, useRef } from 'react';
import { isNonZeroBalance } from '../../../../../rules/shop/customers/customerRecord.ts';
import { useShop } from '../../../../base/ShopProvider.tsx';
import { useDesk } from '../../../../base/useDesk.tsx';
import { useSaid } from '../../../../base/useSaid.tsx';
import { Button } from '../../../../kit/buttons/Button.tsx';
import { DatePicker } from '../../../../kit/choices/DatePicker.tsx';
import { Select } from '../../../../kit/choices/Select.tsx';
import { Field } from '../../../../kit/fields/Field.tsx';
import { MoneyInput } from '../../../../kit/fields/MoneyInput.tsx';
import { TextInput } from '../../../../kit/fields/TextInput.tsx';
import { Dialog } from '../../../../kit/over/Dialog.tsx';
import { ErrorAlert } from '../../../../kit/says/ErrorAlert.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import type { AccountDesk, AccountView } from './accountDesk.ts';
import { createEntryDesk, type EntryWay } from './entryDesk.ts';

export interface EntryFormProps {
  readonly form: NonNullable<AccountView['form']>;
  readonly account: AccountDesk;
  readonly balance: number;
}

const LEDGER_ENTRY_TYPES = [
  { value: 'in', label: 'customers.ledgerReceive', key: 'customers.entryTypeCredit' },
  { value: 'out', label: 'customers.ledgerPay', key: 'customers.entryTypeDebit' },
] as const;

/** The form starts afresh each time it is opened. */
export function EntryForm({ form, account, balance }: EntryFormProps) {
  const { t } = useLanguage();
  const say = useSaid();
  const shop = useShop();
  const { currencySymbol, moneyStep } = shop.money;
  const isEdit = typeof form === 'object';
  const [desk, view] = useDesk(() =>
    createEntryDesk({
      ...shop,
      customer: account.view().customer,
      entry: form,
      paymentTypes: () => account.view().paymentTypes,
      onSaved: () => account.entrySaved(isEdit ? 'customers.ledgerUpdated' : 'customers.ledgerCreated'),
    }),
  );
  const { way, amount, day, comment, problems, wrong, isSaving } = view;
  const fields = useRef<HTMLDivElement>(null);
  const first = useRef<HTMLInputElement>(null);
  useEffect(() => {
    if (wrong.length > 0) fields.current?.querySelector<HTMLElement>('.fld.error :is(input, .pick)')?.focus();
  }, [wrong]);

  const isFixed = isEdit || isSaving;
  const ways = LEDGER_ENTRY_TYPES.filter(({ value }) => value === 'out' || isEdit || isNonZeroBalance(balance));

  return (
    <Dialog
      open
      busy={isSaving}
      title={t(isEdit ? 'customers.editEntry' : 'customers.addEntry')}
      initialFocus={first}
      onClose={account.closeForm}
      onSubmit={() => void desk.save()}
      footer={
        <>
          <Button kind="outline" disabled={isSaving} onClick={account.closeForm}>
            {t('common.cancel')}
          </Button>
          <Button type="submit" kind="next" busy={isSaving} busyText={t('customers.saving')}>
            {t(isEdit ? 'customers.update' : 'customers.create')}
          </Button>
        </>
      }
    >
      {problems.length > 0 && <ErrorAlert>{say(...problems)}</ErrorAlert>}
      {isEdit && <ErrorAlert kind="info">{t('customers.editDescriptionOnly')}</ErrorAlert>}
      <div className="entryForm" ref={fields}>
        <Field label={t('columns.type')} must error={wrong.includes('type')}>
          <Select<EntryWay>
            options={ways.map(({ value, label, key }) => ({ value, text: t(key, { label: t(label) }) }))}
            value={way}
            disabled={isFixed}
            onChange={(chosen) => desk.type({ way: chosen })}
          />
        </Field>
        <Field label={t('customers.amount')} must error={wrong.includes('amount')}>
          <MoneyInput
            {...(!isEdit && { ref: first })}
            currency={currencySymbol()}
            placeholder={t('customers.enterAmount')}
            step={Number(moneyStep())}
            min={0}
            value={amount}
            readOnly={isFixed}
            onChange={(typed) => desk.type({ amount: typed })}
          />
        </Field>
        <div className="f2">
          <Field label={t('customers.paymentType')} must error={wrong.includes('paymentTypeId')}>
            <Select
              options={desk.paymentTypes().map(({ id, name }) => ({ value: String(id), text: name }))}
              value={desk.paymentTypeId() || null}
              placeholder={t('customers.selectPaymentType')}
              disabled={isFixed}
              onChange={(paymentTypeId) => desk.type({ paymentTypeId })}
            />
          </Field>
          <Field label={t('customers.paymentDate')} must error={wrong.includes('paymentDate')}>
            <DatePicker
              placeholder={t('customers.selectDate')}
              max={shop.dates.todayKey()}
              value={day}
              disabled={isFixed}
              onChange={(picked) => desk.type({ day: picked })}
            />
          </Field>
        </div>
        <Field label={t('customers.comment')} error={wrong.includes('comment')}>
          <TextInput
            {...(isEdit && { ref: first })}
            placeholder={t('customers.enterComment')}
            value={comment}
            readOnly={isSaving}
            onChange={(typed) => desk.type({ comment: typed })}
          />
        </Field>
      </div>
    </Dialog>
  );
}
