import { useMoney } from '../../../base/ShopProvider.tsx';
import { SettingsRow } from '../../../kit/choices/SettingsRow.tsx';
import { ToggleSwitch } from '../../../kit/choices/ToggleSwitch.tsx';
import { Money } from '../../../kit/data/Money.tsx';
import { hasModifier, type LineEdit } from './lineEdit.ts';
import type { ModifierGroup, ModifierOption } from './modifierGroups.ts';

export interface LineModifiersProps {
  readonly groups: readonly ModifierGroup[];
  readonly edit: LineEdit;
  readonly onToggle: (option: ModifierOption) => void;
}

export function LineModifiers({ groups, edit, onToggle }: LineModifiersProps) {
  const { formatMoney } = useMoney();
  const labelOf = ({ name, price }: ModifierOption) => (
    <>
      {name} {price > 0 && <Money className="more" amount={`+${formatMoney(price)}`} />}
    </>
  );
  return groups.map(({ id, name, items }) => (
    <fieldset key={id}>
      <legend>{name}</legend>
      {items.map((option) => (
        <SettingsRow key={option.id} label={labelOf(option)}>
          <ToggleSwitch checked={hasModifier(edit, option.id)} onChange={() => onToggle(option)} />
        </SettingsRow>
      ))}
    </fieldset>
  ));
}
