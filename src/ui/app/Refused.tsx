import { ScreenId } from '../base/screenId.ts';
import { AdminLayout } from '../frame/AdminLayout.tsx';
import { ErrorAlert } from '../kit/says/ErrorAlert.tsx';
import { useLanguage } from '../locales/LanguageProvider.tsx';
import type { Refusal } from './routes/guards.ts';
import type { ScreenProps } from './screenProps.ts';

/** Somebody lacks the right to a screen. He stays in the frame from which he can go elsewhere. */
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
