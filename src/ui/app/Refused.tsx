import { ScreenId } from '../base/screenId.ts';
import { AdminLayout } from '../frame/AdminLayout.tsx';
import { ErrorAlert } from '../kit/says/ErrorAlert.tsx';
import { useLanguage } from '../locales/LanguageProvider.tsx';
import type { Refusal } from './routes/guards.ts';
import type { ScreenProps } from './screenProps.ts';

/** Shown when the user lacks the right to a screen, in the frame whose menu leads to other screens. */
export function Refused({ reason, ...props }: ScreenProps & { readonly reason: Refusal }) {
  const { t } = useLanguage();
  return (
    <AdminLayout {...props} currentScreen={ScreenId.DASHBOARD} title={t('common.accessDenied')}>
      <div className="page">
        <ErrorAlert>{t(reason)}</ErrorAlert>
      </div>
    </AdminLayout>
  );
}
