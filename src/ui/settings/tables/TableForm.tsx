import type { FormEvent } from 'react';
import { Button } from '../../kit/buttons/Button.tsx';
import { Field } from '../../kit/fields/Field.tsx';
import { TextInput } from '../../kit/fields/TextInput.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { TABLE_NAME_MAX_LENGTH, type TableProblem } from '../../shop/billing/held/tables.ts';
import type { TablesDesk, TablesView } from './tablesDesk.ts';

export interface TableFormProps {
  readonly desk: TablesDesk;
  readonly form: NonNullable<TablesView['form']>;
  readonly problem: TableProblem | null;
}

const PROBLEMS = {
  required: 'settings.tableNameRequired',
  duplicate: 'settings.tableNameDuplicate',
  notSaved: 'settingsScreens.saveFailed',
} as const;

export function TableForm({ desk, form, problem }: TableFormProps) {
  const { t } = useLanguage();
  const save = (event: FormEvent) => {
    event.preventDefault();
    desk.save();
  };
  return (
    <form noValidate data-passing onSubmit={save} onKeyDown={({ key }) => key === 'Escape' && desk.close()}>
      <Field
        label={t(form.id === null ? 'settings.tableNew' : 'settings.tableEdit')}
        must
        error={problem && t(PROBLEMS[problem])}
      >
        <TextInput
          key={form.id} // a new key for every table, so that the field gets the focus again
          dir="auto"
          size="form"
          autoFocus
          maxLength={TABLE_NAME_MAX_LENGTH}
          placeholder={t('settings.tableNamePlaceholder')}
          value={form.name}
          onChange={desk.type}
        />
      </Field>
      <Button type="submit" kind="next" size="form">
        {t('common.save')}
      </Button>
      <Button kind="outline" size="form" onClick={desk.close}>
        {t('common.cancel')}
      </Button>
    </form>
  );
}
