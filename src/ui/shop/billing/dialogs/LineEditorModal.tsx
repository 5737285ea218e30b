import { useRef, useState } from 'react';
import type { Discount, Tax } from '../../../../rules/shop/products/optionRecords.ts';
import { useMoney } from '../../../base/ShopProvider.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { Money } from '../../../kit/data/Money.tsx';
import { TextArea } from '../../../kit/fields/TextArea.tsx';
import { Dialog } from '../../../kit/over/Dialog.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { type CartItem, itemTaxOf } from '../cart/cartItem.ts';
import { LineDiscount } from './LineDiscount.tsx';
import { LineModifiers } from './LineModifiers.tsx';
import { LineQuantity } from './LineQuantity.tsx';
import { LineSummary } from './LineSummary.tsx';
import { LineTaxList } from './LineTaxList.tsx';
import { LineTitle } from './LineTitle.tsx';
import { editOf, type LineUpdate, summaryOf, updateOf, withDiscount, withModifier, withTax } from './lineEdit.ts';
import type { ModifierGroup } from './modifierGroups.ts';
import './dialogs.css';

export interface LineEditorModalProps {
  readonly show: boolean;
  /** A new object for the same line, as after a button that changes the line, restarts the editing from it. */
  readonly item: CartItem | null | undefined;
  /** `productModifierGroups` of the line's product. */
  readonly allModifiers: readonly ModifierGroup[];
  readonly allDiscounts: readonly Discount[];
  /** By their uuids. */
  readonly allTaxes: ReadonlyMap<string, Tax>;
  readonly onUpdateBulk: (id: number, update: LineUpdate) => void;
  readonly onClose: () => void;
  readonly canDiscount?: boolean;
  readonly canRemoveLine?: boolean;
}

export function LineEditorModal({ show, item, ...rest }: LineEditorModalProps) {
  return show && item && <LineEditor key={item.id} {...rest} item={item} />;
}

type LineEditorProps = Omit<LineEditorModalProps, 'show'> & { readonly item: CartItem };

function LineEditor({
  item,
  allModifiers,
  allDiscounts,
  allTaxes,
  onUpdateBulk,
  onClose,
  canDiscount = true,
  canRemoveLine = true,
}: LineEditorProps) {
  const { t } = useLanguage();
  const money = useMoney();
  const [edited, setEdited] = useState(item);
  const [edit, setEdit] = useState(() => editOf(item));
  const quantityBox = useRef<HTMLElement | null>(null);
  if (edited !== item) {
    setEdited(item);
    setEdit(editOf(item));
  }

  const taxes = [...allTaxes.values()].map(itemTaxOf);
  const summary = summaryOf(edit, item, taxes, money.getMoneyDecimals());
  const save = () => {
    onUpdateBulk(item.id, updateOf(edit, taxes));
    onClose();
  };
  return (
    <Dialog
      open
      onClose={onClose}
      className="bill-dialog"
      title={<LineTitle item={item} />}
      initialFocus={quantityBox}
      footer={
        <>
          <Button kind="outline" onClick={onClose}>
            {t('common.cancel')}
          </Button>
          <Button kind="next" onClick={save}>
            <span>
              {t('billing.addToCart')} — <Money amount={money.formatMoney(summary.total)} />
            </span>
          </Button>
        </>
      }
    >
      <LineQuantity item={item} edit={edit} onChange={setEdit} canRemoveLine={canRemoveLine} box={quantityBox} />
      <section>
        <h3>{t('billing.discount')}</h3>
        <LineDiscount
          item={item}
          edit={edit}
          discounts={allDiscounts}
          amount={summary.discount}
          disabled={!canDiscount}
          onChoose={(discount) => setEdit(withDiscount(edit, item, discount))}
        />
      </section>
      <section>
        <h3>{t('billing.taxes')}</h3>
        <LineTaxList taxes={taxes} ticked={edit.taxes} onToggle={(uuid) => setEdit(withTax(edit, uuid))} />
      </section>
      {allModifiers.length > 0 && (
        <section>
          <h3>{t('billing.modifiers')}</h3>
          <LineModifiers groups={allModifiers} edit={edit} onToggle={(option) => setEdit(withModifier(edit, option))} />
        </section>
      )}
      <section>
        <h3>{t('billing.notes')}</h3>
        <TextArea
          rows={3}
          aria-label={t('billing.notes')}
          placeholder={t('billing.itemNotePlaceholder')}
          value={edit.comment}
          onChange={(comment) => setEdit({ ...edit, comment })}
        />
      </section>
      <LineSummary edit={edit} summary={summary} />
    </Dialog>
  );
}
