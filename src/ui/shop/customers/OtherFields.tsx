import { useDates } from '../../base/ShopProvider.tsx';
import { DatePicker } from '../../kit/choices/DatePicker.tsx';
import { SettingsRow } from '../../kit/choices/SettingsRow.tsx';
import { ToggleSwitch } from '../../kit/choices/ToggleSwitch.tsx';
import { Field } from '../../kit/fields/Field.tsx';
import { TextArea } from '../../kit/fields/TextArea.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { MAX_LENGTH } from './customerForm.ts';
import type { FieldProps } from './fieldProps.ts';

/** The fields that say when to ask the customer for money, and how to talk with him. */
export function OtherFields({ form, fill, isWrong, maySave }: FieldProps & { readonly maySave: boolean }) {
  const { t } = useLanguage();
  const dates = useDates();
  return (
    <>
      <section>
        <Field
          label={t('customers.nextCollection')}
          help={t('customers.nextCollectionHelp')}
          error={isWrong('nextCollectionDate')}
        >
          <DatePicker
            value={form.nextCollectionDate}
            onChange={(nextCollectionDate) => fill({ nextCollectionDate })}
            min={dates.todayKey()}
            placeholder={t('customers.nextCollectionNotSet')}
            clearLabel={t('customers.clear')}
          />
        </Field>
      </section>
      <section>
        <h3>{t('customers.additionalDetails')}</h3>
        <SettingsRow label={t('customers.whatsappMessages')} helpText={t('customers.whatsappMessagesHelp')}>
          <ToggleSwitch
            checked={!form.whatsappOptOut}
            onChange={(wants) => fill({ whatsappOptOut: !wants })}
            disabled={!maySave}
          />
        </SettingsRow>
        <Field label={t('customers.note')} error={isWrong('note')}>
          <TextArea
            value={form.note}
            onChange={(note) => fill({ note })}
            placeholder={t('customers.notePlaceholder')}
            maxLength={MAX_LENGTH.note}
            rows={4}
          />
        </Field>
      </section>
    </>
  );
}
