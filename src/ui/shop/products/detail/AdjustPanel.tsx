import { useRef } from 'react';
import type { Product } from '../../../../rules/shop/products/productRecord.ts';
import { useSaid } from '../../../base/useSaid.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { SegmentedChoice } from '../../../kit/buttons/SegmentedChoice.tsx';
import { DatePicker } from '../../../kit/choices/DatePicker.tsx';
import { Field } from '../../../kit/fields/Field.tsx';
import { NumberInput } from '../../../kit/fields/NumberInput.tsx';
import { TextArea } from '../../../kit/fields/TextArea.tsx';
import { ConfirmDialog } from '../../../kit/over/ConfirmDialog.tsx';
import { Drawer } from '../../../kit/over/Drawer.tsx';
import { ErrorAlert } from '../../../kit/says/ErrorAlert.tsx';
import type { TextKey } from '../../../locales/english/dictionary.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import type { AdjustDesk, AdjustView } from './adjustDesk.ts';
import { STOCK_REASON_PRESETS, StockAdjustType, stockChangeOf } from './stockAdjust.ts';

export interface AdjustPanelProps {
  readonly product: Product;
  readonly byWeight: boolean;
  readonly today: string;
  readonly desk: AdjustDesk;
  readonly view: AdjustView;
}

const { ADD, REDUCE, SET_COUNT } = StockAdjustType;
const TYPES: readonly (readonly [type: StockAdjustType, key: TextKey])[] = [
  [ADD, 'catalog.addStock'],
  [REDUCE, 'catalog.reduceStock'],
  [SET_COUNT, 'catalog.setCount'],
];
const AFTER: Readonly<Record<StockAdjustType, TextKey>> = {
  [ADD]: 'catalog.newStockAfterAddition',
  [REDUCE]: 'catalog.newStockAfterReduction',
  [SET_COUNT]: 'catalog.newStockAfterCount',
};

export function AdjustPanel({ product, byWeight, today, desk, view }: AdjustPanelProps) {
  const { t } = useLanguage();
  const say = useSaid();
  const quantityField = useRef<HTMLInputElement>(null);
  const { type, quantity, day, reason, problem, isSaving } = view;
  const isCount = type === SET_COUNT;
  return (
    <>
      <Drawer
        open={view.isOpen}
        className="adjustPanel"
        title={
          <>
            {t('catalog.adjustStock')}
            <small>
              <bdi>{product.title}</bdi>
            </small>
          </>
        }
        busy={isSaving}
        initialFocus={quantityField}
        onClose={desk.close}
        onSubmit={() => void desk.save()}
        footer={
          <>
            <Button kind="outline" disabled={isSaving} onClick={desk.close}>
              {t('common.cancel')}
            </Button>
            <Button kind="next" type="submit" busy={isSaving} busyText={t('catalog.saving')}>
              {t('common.save')}
            </Button>
          </>
        }
      >
        {problem !== null && <ErrorAlert>{say(problem)}</ErrorAlert>}
        <p className="now">
          {t('catalog.currentStock')} <b className="num">{product.stockInHand ?? 0}</b>
        </p>
        <Field label={t('catalog.typeLabel')}>
          <SegmentedChoice
            wide
            label={t('catalog.typeLabel')}
            value={String(type)}
            onChange={(chosen) => desk.pickType(TYPES.find(([known]) => String(known) === chosen)?.[0] ?? ADD)}
            options={TYPES.map(([known, key]) => ({ value: String(known), text: t(key) }))}
          />
        </Field>
        <Field label={t(isCount ? 'catalog.countedQuantityLabel' : 'catalog.quantityLabel')}>
          <NumberInput
            kind="stock"
            ref={quantityField}
            value={quantity}
            onChange={(typed) => desk.write({ quantity: typed })}
            min={0}
            step={byWeight ? 0.001 : 1}
            unit={byWeight ? t('itemLookup.perKg') : t('catalog.pcs')}
            placeholder={t('catalog.enterQuantity')}
          />
        </Field>
        <Preview view={view} stock={product.stockInHand} />
        {isCount ? (
          <p className="now">
            {t('catalog.reason')} <b>{t('catalog.countFixReason')}</b>
          </p>
        ) : (
          <Field label={`${t('catalog.reason')} *`}>
            <TextArea
              rows={2}
              value={reason}
              onChange={(typed) => desk.write({ reason: typed })}
              placeholder={t('catalog.enterReason')}
            />
          </Field>
        )}
        {!isCount && (
          <div className="presets">
            {STOCK_REASON_PRESETS[type].map((preset) => (
              <Button key={preset} size="row" on={preset === reason} lang="en" onClick={() => desk.write({ reason: preset })}>
                {preset}
              </Button>
            ))}
          </div>
        )}
        <Field label={t('catalog.stockDateLabel')}>
          <DatePicker
            value={day}
            onChange={(chosen) => desk.write({ day: chosen })}
            max={today}
            placeholder={t('catalog.selectDate')}
          />
        </Field>
      </Drawer>
      <ConfirmDialog
        open={view.asksDiscard}
        title={t('catalog.discardChangesTitle')}
        confirm={t('catalog.discard')}
        cancel={t('catalog.keepEditing')}
        onConfirm={desk.discard}
        onClose={desk.keepEditing}
      >
        {t('catalog.discardAdjustMessage')}
      </ConfirmDialog>
    </>
  );
}

/** The stock that the correction would lead to, shown before Save is pressed. */
function Preview({ view: { type, quantity }, stock }: { readonly view: AdjustView; readonly stock: number | null }) {
  const { t } = useLanguage();
  const change = stockChangeOf(type, stock, quantity);
  if (!change) return null;
  const { before, after, difference } = change;
  const changed = `${difference < 0 ? '−' : '+'}${Math.abs(difference)}`;
  const sum =
    type === SET_COUNT
      ? `${before} → ${after} (${changed})`
      : `${before} ${type === ADD ? '+' : '−'} ${quantity.trim()} = ${after}`;
  return (
    <p className="preview" role="status">
      {t(AFTER[type])} <b className={after < 0 ? 'num bad' : 'num'}>{after}</b>
      <small className="num">{sum}</small>
    </p>
  );
}
