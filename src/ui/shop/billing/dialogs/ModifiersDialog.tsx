import { useState } from 'react';
import { sumOf } from '../../../../rules/shop/billing/linePricing.ts';
import { useMoney } from '../../../base/ShopProvider.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { Money } from '../../../kit/data/Money.tsx';
import { Dialog } from '../../../kit/over/Dialog.tsx';
import { PickRow } from '../../../kit/sell/PickRow.tsx';
import { SumList } from '../../../kit/sell/SumList.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { type ModifierGroup, type ModifierSelection, withOption } from './modifierGroups.ts';
import './dialogs.css';

export interface ModifiersDialogProps {
  readonly product: { readonly name: string; readonly salesPrice?: number | undefined };
  readonly modifiers: readonly ModifierGroup[];
  /** `selectedModifiersList` turns the selection into the cart's list. */
  readonly onConfirm: (selection: ModifierSelection) => void;
  readonly onClose: () => void;
}

/** Rendered only while it is open. */
export function ModifiersDialog({ product, modifiers, onConfirm, onClose }: ModifiersDialogProps) {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  const [selection, setSelection] = useState<ModifierSelection>({});
  const chosen = Object.values(selection).flat();
  const price = product.salesPrice ?? 0;
  const total = formatMoney(price + sumOf(chosen.map((option) => option.price)));
  return (
    <Dialog
      open
      onClose={onClose}
      className="bill-dialog"
      title={`${product.name} - ${t('billing.modifiers')}`}
      onSubmit={() => onConfirm(selection)}
      footer={
        <>
          <Button kind="outline" onClick={onClose}>
            {t('common.cancel')}
          </Button>
          <Button kind="next" type="submit">
            <span>
              {t('billing.addToCart')} - <Money amount={total} />
            </span>
          </Button>
        </>
      }
    >
      {modifiers.map((group) => (
        <section key={group.id}>
          <h3>
            {group.name} <small>{t(group.required ? 'billing.required' : 'billing.optional')}</small>
          </h3>
          {group.items.map((option) => (
            <PickRow
              key={option.id}
              group={group.multiSelect ? undefined : group.id}
              checked={selection[group.id]?.includes(option) ?? false}
              onChange={() => setSelection(withOption(selection, group, option))}
              name={option.name}
            >
              {option.price > 0 ? (
                <Money amount={`+${formatMoney(option.price)}`} />
              ) : (
                <span className="muted">{t('billing.free')}</span>
              )}
            </PickRow>
          ))}
        </section>
      ))}
      <SumList
        rows={[
          { label: t('billing.basePrice'), amount: formatMoney(price) },
          ...chosen.map((option) => ({ label: `+ ${option.name}`, amount: formatMoney(option.price) })),
        ]}
        total={{ label: t('billing.total'), amount: total }}
      />
    </Dialog>
  );
}
