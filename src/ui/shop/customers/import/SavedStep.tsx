import { CircleCheck } from 'lucide-react';
import type { ImportPreview, ImportSaved } from '../../../../rules/shop/customers/importRecord.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { importProblems, importRowCounts, importRowProblemText } from './importRows.ts';

interface SavedStepProps {
  readonly preview: ImportPreview;
  readonly saved: ImportSaved;
}

const SHOWN_PROBLEMS = 8;

export function SavedStep({ preview, saved }: SavedStepProps) {
  const { t } = useLanguage();
  const counts = importRowCounts(preview.rows);
  const skipped = { exists: counts.exists + saved.exists, error: counts.error + saved.errors };
  const problems = importProblems(preview, saved).slice(0, SHOWN_PROBLEMS);
  return (
    <>
      <h3 className="added">
        <CircleCheck />
        {t('customerImport.doneAdded', { count: saved.added })}
      </h3>
      {saved.withCredit > 0 && <p>{t('customerImport.doneCredit', { count: saved.withCredit })}</p>}
      {skipped.exists + skipped.error > 0 && <p>{t('customerImport.doneSkipped', skipped)}</p>}
      {problems.length > 0 && (
        <ul>
          {problems.map((row, at) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: one row of the file may have two problems
            <li key={at}>
              {t('customerImport.colRow')} {row.rowNo}: {importRowProblemText(row, preview.decimals, t)}
            </li>
          ))}
        </ul>
      )}
    </>
  );
}
