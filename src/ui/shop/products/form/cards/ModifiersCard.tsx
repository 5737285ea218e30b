import type { ModifierRecord } from '../../../../../contracts/records.ts';
import { recordsOf } from '../../../../../rules/values.ts';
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

  const itemsOf = ({ modifierItem, item }: ModifierRecord) => {
    const items = recordsOf(modifierItem ?? item);
    const names = items.map(({ name }) => String(name ?? '')).join(', ');
    if (items.length === 0) return null;
    return (
      <>
        {items.length} {t('catalog.itemsLabel')} · <bdi>{names}</bdi>
      </>
    );
  };
  return (
    <Sheet title={t('catalog.modifiers')} flush>
      {lists.modifiers.length === 0 && <p className="none">{t('catalog.noModifiersConfigured')}</p>}
      {lists.modifiers.map((group) => {
        const id = String(group.uuid);
        return (
          <SettingsRow key={id} label={<bdi>{String(group.name ?? '')}</bdi>} helpText={itemsOf(group)}>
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
