import { type KeyboardEvent, useRef, useState } from 'react';
import { useShop } from '../../../../base/ShopProvider.tsx';
import { burstOf } from '../../../../kit/base/burst.ts';
import { giveStrayCode } from '../../../../kit/base/strayCode.tsx';
import { Button } from '../../../../kit/buttons/Button.tsx';
import { Field } from '../../../../kit/fields/Field.tsx';
import { TextInput } from '../../../../kit/fields/TextInput.tsx';
import { Dialog } from '../../../../kit/over/Dialog.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { tableOfBill } from '../tables.ts';
import { useTables } from '../useTables.tsx';
import './saveOrder.css';

export interface SaveOrderDialogProps {
  /** The bill has been held before. */
  readonly isUpdate: boolean;
  /** With what was typed; empty when the cashier has no name for it. */
  readonly onSave: (title: string) => void;
  readonly onClose: () => void;
}

const TITLE_LENGTH = 50;
const CODE = /\d{8,}$/; // the shortest barcodes have eight digits

/** Asks for the table or the name under which a bill is held. */
export function SaveOrderDialog({ isUpdate, onSave, onClose }: SaveOrderDialogProps) {
  const { t } = useLanguage();
  const { settings, heldBills } = useShop();
  const { readTables } = useTables();
  const [title, setTitle] = useState('');
  const field = useRef<HTMLInputElement>(null);
  const [tables] = useState(() => (settings.isRestaurantBusiness() ? readTables() : []));
  const hasTables = tables.length > 0;
  const [openAt] = useState(() => {
    const bills = hasTables ? heldBills.loadHeldBills() : [];
    return Map.groupBy(bills, (bill) => tableOfBill(bill, tables)?.id);
  });
  const chosen = tableOfBill({ title }, tables);

  /** Takes the code of a product out of the field when one was scanned into it, so that the bill isn't saved under that code. */
  const leaveOutCode = (event: KeyboardEvent<HTMLInputElement>) => {
    const { key, currentTarget, nativeEvent } = event;
    const { typed, isScan } = burstOf(nativeEvent);
    const [code] = (key === 'Enter' && isScan && CODE.exec(typed)) || [];
    if (code === undefined) return;
    event.preventDefault();
    event.stopPropagation();
    setTitle(currentTarget.value.slice(0, -code.length));
    giveStrayCode(code);
  };

  const take = (name: string) => {
    setTitle(name.slice(0, TITLE_LENGTH));
    field.current?.focus(); // Enter then saves
  };
  const buttons = (
    <>
      <Button kind="outline" onClick={() => onSave('')}>
        {t('billing.skip')}
      </Button>
      <Button kind="next" type="submit">
        {t('common.save')}
      </Button>
    </>
  );

  return (
    <Dialog
      open
      className="save-order"
      title={t(isUpdate ? 'billing.updateOrder' : 'billing.saveOrder')}
      onClose={onClose}
      onSubmit={() => onSave(title)}
      initialFocus={field}
      footer={buttons}
    >
      {hasTables && (
        <section>
          <h3>{t('billing.chooseTable')}</h3>
          <div className="tables">
            {tables.map(({ id, name }) => {
              const open = openAt.get(id)?.length ?? 0;
              return (
                <Button key={id} on={id === chosen?.id} onClick={() => take(name)}>
                  <b dir="auto">{name}</b>
                  {open > 0 && <small>{` · ${t('billing.tableBillCount', { count: open })}`}</small>}
                </Button>
              );
            })}
          </div>
        </section>
      )}
      <Field label={t(hasTables ? 'billing.orTypeName' : 'billing.orderTitleOptional')}>
        <TextInput
          ref={field}
          value={title}
          onChange={setTitle}
          onKeyDown={leaveOutCode}
          maxLength={TITLE_LENGTH}
          placeholder={t('billing.referencePlaceholder')}
        />
      </Field>
    </Dialog>
  );
}
