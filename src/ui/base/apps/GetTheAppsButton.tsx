import { MonitorSmartphone } from 'lucide-react';
import { useState } from 'react';
import { IconButton } from '../../kit/buttons/IconButton.tsx';
import { Dialog } from '../../kit/over/Dialog.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { AppsList } from './AppsList.tsx';

/** In the bar of the back office. */
export function GetTheAppsButton() {
  const { t } = useLanguage();
  const [isOpen, setIsOpen] = useState(false);
  return (
    <>
      <IconButton label={t('apps.getTheApps')} aria-haspopup="dialog" onClick={() => setIsOpen(true)}>
        <MonitorSmartphone />
      </IconButton>
      <Dialog open={isOpen} onClose={() => setIsOpen(false)} title={t('apps.title')}>
        <p>{t('apps.subtitle')}</p>
        <AppsList />
      </Dialog>
    </>
  );
}
