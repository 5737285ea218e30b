import { useLateProblem } from '../../base/outcome/useLateProblem.tsx';
import { useNews } from '../../base/outcome/useNews.tsx';
import { useSaid } from '../../base/useSaid.tsx';
import { useToast } from '../../kit/over/ToastProvider.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import type { ListDesk, ListRow } from './desk/listDesk.ts';

/** Reports what was saved or deleted; when the user has left the page, also what has failed. */
export function useListNews<Row extends ListRow>(desk: ListDesk<Row>): void {
  const { t } = useLanguage();
  const { showToast } = useToast();
  const say = useSaid();
  useNews(
    desk,
    ({ done }) => done,
    ({ key, values }) => showToast('success', t(key, values)),
  );
  useLateProblem(desk, ({ problem, refused }) => {
    const late = problem ?? refused;
    return late === null ? '' : say(late);
  });
}
