import { Plus } from 'lucide-react';
import { useEffect, useRef } from 'react';
import { useMoney, useShop } from '../../../../base/ShopProvider.tsx';
import type { ScreenData } from '../../../../base/screenData.ts';
import { ScreenId } from '../../../../base/screenId.ts';
import { useDesk } from '../../../../base/useDesk.tsx';
import { useSaid } from '../../../../base/useSaid.tsx';
import { AdminLayout } from '../../../../frame/AdminLayout.tsx';
import { DoneToast } from '../../../../frame/lists/DoneToast.tsx';
import type { OfficeProps } from '../../../../frame/lists/officeProps.ts';
import { useRights } from '../../../../frame/lists/useRights.tsx';
import { Page } from '../../../../frame/pages/Page.tsx';
import { Sheet } from '../../../../frame/pages/Sheet.tsx';
import { Button } from '../../../../kit/buttons/Button.tsx';
import { Field } from '../../../../kit/fields/Field.tsx';
import { MoneyInput } from '../../../../kit/fields/MoneyInput.tsx';
import { TextInput } from '../../../../kit/fields/TextInput.tsx';
import { ErrorAlert } from '../../../../kit/says/ErrorAlert.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { withoutSign } from '../../../../locales/withoutSign.ts';
import { OPTION_NAME_MAX } from '../kinds/optionKind.ts';
import { createModifierDesk } from './modifierDesk.ts';
import '../parts/options.css';

export interface ModifierFormProps extends OfficeProps {
  /** `modifier` is the group to change; without it, a new one is created. */
  readonly screenData: ScreenData<'modifierForm'>;
}

/** The form for a group of add-ons with their prices. */
export default function ModifierForm({ onNavigate, onLogout, screenData }: ModifierFormProps) {
  const { t } = useLanguage();
  const shop = useShop();
  const { currencySymbol, moneyStep, zeroMoneyText } = useMoney();
  const may = useRights('MODIFIER');
  const edited = screenData.modifier ?? null;
  const goBack = () => onNavigate(ScreenId.MODIFIERS);
  const [desk, { done }] = useDesk(() => createModifierDesk({ ...shop, edited, leave: goBack }));
  const [form, { form: typed, busy, reasons, wrong }] = useDesk(() => desk.form);
  const say = useSaid();
  const rows = useRef<HTMLOListElement>(null);
  const count = typed.items.length;
  const shown = useRef(count);
  useEffect(() => {
    if (count > shown.current) rows.current?.querySelector<HTMLInputElement>('li:last-child input')?.focus();
    shown.current = count;
  }, [count]);
  const isDead = busy || done !== null;

  return (
    <AdminLayout
      currentScreen={ScreenId.MODIFIER_FORM}
      title={t(edited ? 'catalog.editModifier' : 'catalog.addModifier')}
      back={{ text: withoutSign(t('catalog.backToModifiers')), onBack: goBack }}
      actions={
        <>
          <Button kind="outline" size="form" disabled={isDead} onClick={goBack}>
            {t('common.cancel')}
          </Button>
          {(edited ? may.edit : may.create) && (
            <Button kind="next" size="form" busy={isDead} busyText={t('catalog.saving')} onClick={() => void desk.save()}>
              {t(edited ? 'catalog.updateModifier' : 'catalog.createModifier')}
            </Button>
          )}
        </>
      }
      onNavigate={onNavigate}
      onLogout={onLogout}
    >
      <Page>
        {reasons.length > 0 && <ErrorAlert onClose={() => form.fill({})}>{say(...reasons)}</ErrorAlert>}
        <div className="modifierForm">
          <Sheet>
            <Field label={t('catalog.modifierNameLabel')} error={wrong.includes('name')}>
              <TextInput
                autoFocus
                dir="auto"
                maxLength={OPTION_NAME_MAX}
                placeholder={t('catalog.enterModifierName')}
                readOnly={isDead}
                value={typed.name}
                onChange={(name) => form.fill({ name })}
              />
            </Field>
          </Sheet>
          <Sheet title={t('catalog.modifierItems')}>
            <ol ref={rows}>
              {typed.items.map(({ uuid, name, price }, at) => (
                <li key={uuid} className={wrong.includes('items') ? 'error' : undefined}>
                  <span className="num">{`${at + 1}.`}</span>
                  <TextInput
                    dir="auto"
                    aria-label={`${t('catalog.itemName')} ${at + 1}`}
                    maxLength={OPTION_NAME_MAX}
                    placeholder={t('catalog.itemName')}
                    readOnly={isDead}
                    value={name}
                    onChange={(next) => desk.fillItem(uuid, { name: next })}
                  />
                  <MoneyInput
                    aria-label={`${t('menuImport.colPrice')} ${at + 1}`}
                    currency={currencySymbol()}
                    placeholder={zeroMoneyText()}
                    min={0}
                    step={Number(moneyStep())}
                    readOnly={isDead}
                    value={price}
                    onChange={(next) => desk.fillItem(uuid, { price: next })}
                  />
                  <Button
                    kind="text"
                    size="form"
                    danger
                    title={t('catalog.removeItem')}
                    disabled={count === 1 || isDead}
                    onClick={() => desk.removeItem(uuid)}
                  >
                    {t('catalog.remove')}
                  </Button>
                </li>
              ))}
            </ol>
            <Button kind="outline" size="form" disabled={isDead} onClick={desk.addItem}>
              <Plus />
              {withoutSign(t('catalog.addItem'))}
            </Button>
          </Sheet>
        </div>
      </Page>
      <DoneToast done={done} onClose={() => undefined} />
    </AdminLayout>
  );
}
