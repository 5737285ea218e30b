import type { FormFields } from '../../../../frame/lists/FormDialog.tsx';
import { Field } from '../../../../kit/fields/Field.tsx';
import { TextInput } from '../../../../kit/fields/TextInput.tsx';
import { OPTION_NAME_MAX } from '../kinds/optionKind.ts';

type NameFieldProps = FormFields<{ readonly name: string }> & {
  readonly label: string;
  readonly placeholder?: string;
  readonly maxLength?: number;
};

/** The name by which cashiers find the entry. */
export const NameField = ({ form, fill, isWrong, busy, label, placeholder, maxLength = OPTION_NAME_MAX }: NameFieldProps) => (
  <Field label={label} must error={isWrong('name')}>
    <TextInput
      dir="auto"
      maxLength={maxLength}
      placeholder={placeholder}
      readOnly={busy}
      value={form.name}
      onChange={(name) => fill({ name })}
    />
  </Field>
);
