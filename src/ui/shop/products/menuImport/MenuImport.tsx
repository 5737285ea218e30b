import { useShop } from '../../../base/ShopProvider.tsx';
import type { OnNavigate } from '../../../base/screenData.ts';
import { ScreenId } from '../../../base/screenId.ts';
import { useDesk } from '../../../base/useDesk.tsx';
import { useSaid } from '../../../base/useSaid.tsx';
import { AdminLayout } from '../../../frame/AdminLayout.tsx';
import { Page } from '../../../frame/pages/Page.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { EmptyState } from '../../../kit/empty/EmptyState.tsx';
import { ErrorAlert } from '../../../kit/says/ErrorAlert.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { useAuth } from '../../../session/auth/AuthProvider.tsx';
import { ChooseMenu } from './ChooseMenu.tsx';
import { MenuRows } from './MenuRows.tsx';
import { createMenuImportDesk } from './menuImportDesk.ts';
import { ReadingMenu } from './ReadingMenu.tsx';
import { ocrRefusalText } from './readingWords.ts';
import { SavedMenu } from './SavedMenu.tsx';
import './menuImport.css';

export interface MenuImportProps {
  readonly onNavigate: OnNavigate;
  readonly onLogout: () => void;
}

/** Reads a shop's whole menu from a table or a photo, as on its first day. */
export default function MenuImport({ onNavigate, onLogout }: MenuImportProps) {
  const { t, lang } = useLanguage();
  const say = useSaid();
  const shop = useShop();
  const mayCreate = useAuth().hasPermission('ACCESS_PRODUCT_CREATE');
  const [desk, view] = useDesk(() => createMenuImportDesk({ ...shop, language: lang }));
  const { step, problem, rows } = view;
  const chosen = rows.filter((row) => row.chosen).length;
  const isSaving = step === 'saving';
  const alert = problem && (
    <ErrorAlert onClose={desk.forgetProblem}>
      {'key' in problem
        ? t(problem.key, { ...problem.values, reason: problem.reason && say(problem.reason) })
        : ocrRefusalText(t, problem.refusal)}
    </ErrorAlert>
  );
  return (
    <AdminLayout
      currentScreen={ScreenId.MENU_IMPORT}
      title={t('sidebar.importMenu')}
      actions={
        (step === 'rows' || isSaving) && (
          <>
            <Button kind="outline" size="form" disabled={isSaving} onClick={desk.startAnew}>
              {t('menuImport.uploadAnother')}
            </Button>
            <Button kind="next" size="form" busy={isSaving} busyText={t('menuImport.adding')} onClick={() => void desk.save()}>
              {chosen === 1 ? t('menuImport.addOne') : t('menuImport.addMany', { count: chosen })}
            </Button>
          </>
        )
      }
      onNavigate={onNavigate}
      onLogout={onLogout}
    >
      {mayCreate && (step === 'rows' || isSaving) ? (
        <MenuRows desk={desk} view={view} problem={alert} />
      ) : (
        <Page>
          {alert}
          {!mayCreate && <EmptyState title={t('menuImport.noAccessTitle')} hint={t('menuImport.noAccessText')} />}
          {mayCreate && step === 'file' && <ChooseMenu desk={desk} />}
          {mayCreate && step === 'reading' && <ReadingMenu desk={desk} view={view} />}
          {mayCreate && view.result && (
            <SavedMenu result={view.result} onProducts={() => onNavigate(ScreenId.PRODUCTS)} onAnother={desk.startAnew} />
          )}
        </Page>
      )}
    </AdminLayout>
  );
}
