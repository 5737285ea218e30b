import { Store } from 'lucide-react';
import { Select } from '../../../kit/choices/Select.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { ALL_BUSINESSES, type BusinessChoice } from './businessChoice.ts';
import type { BusinessFilterUse } from './useReport.tsx';

/** Chooses the business that the report is about; left out for a user with only one. */
export function BusinessFilter({ filter, disabled }: { readonly filter: BusinessFilterUse; readonly disabled?: boolean }) {
  const { t } = useLanguage();
  const { visible, allowAll, options, choice, setChoice } = filter;
  if (!visible) return null;
  const choiceOf = (value: string): BusinessChoice => (value === ALL_BUSINESSES ? value : Number(value));
  return (
    <>
      <Select
        label={t('reports.bizLabel')}
        icon={<Store />}
        disabled={disabled === true}
        value={choice === null ? null : String(choice)}
        onChange={(value) => setChoice(choiceOf(value))}
        options={[
          ...options.map(({ value, name, isCurrent }) => ({
            value: String(value),
            text: isCurrent ? t('reports.bizCurrent', { name }) : name,
          })),
          { value: ALL_BUSINESSES, text: t('reports.bizAll'), disabled: !allowAll },
        ]}
      />
      {!allowAll && <small className="one-by-one">{t('reports.bizSingleOnly')}</small>}
    </>
  );
}
