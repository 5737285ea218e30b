import type { Modifier } from '../../../../../rules/shop/products/optionRecords.ts';
import { Sheet } from '../../../../frame/pages/Sheet.tsx';
import { SettingsRow } from '../../../../kit/choices/SettingsRow.tsx';
import { ToggleSwitch } from '../../../../kit/choices/ToggleSwitch.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import type { CardProps } from './cardProps.ts';
import { withOrWithout } from './withOrWithout.ts';

export function ModifiersCard({ values, lists, fill }: CardProps) {
  const { t } = useLanguage();
  const { modifierIds, byWeight } = values;
  if (byWeight) return <Sheet>{t('catalog.weightNoModifiers')}</Sheet>;

  const itemsOf = ({ items }: Modifier) => {
    if (!items?.length) return null;
    return (
      <>
        {items.length} {t('catalog.itemsLabel')} · <bdi>{items.map(({ name }) => name).join(', ')}</bdi>
      </>
    );
  };
  return (
    <Sheet title={t('catalog.modifiers')} flush>
      {lists.modifiers.length === 0 && <p className="none">{t('catalog.noModifiersConfigured')}</p>}
      {lists.modifiers.map((group) => {
        const { uuid: id } = group;
        return (
          <SettingsRow key={id} label={<bdi>{group.name}</bdi>} helpText={itemsOf(group)}>
            <ToggleSwitch
              checked={modifierIds.includes(id)}
              onChange={(on) => fill({ modifierIds: withOrWithout(modifierIds, id, on) })}
            />
          </SettingsRow>
        );
      })}
    </Sheet>
  );
}
