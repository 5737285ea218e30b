import { classNames } from '../../../../kit/base/classNames.ts';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { type ChangeBadge, NEW } from '../figures/comparison.ts';

export function ChangeText({ text, tone }: ChangeBadge) {
  const { t } = useLanguage();
  const isWord = text === NEW;
  return (
    <span className={classNames('chg', `db-badge-${tone}`, !isWord && 'num')}>{isWord ? t('dashboard.newBadge') : text}</span>
  );
}
