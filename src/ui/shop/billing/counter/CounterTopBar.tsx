import { LogOut, RefreshCw, Settings } from 'lucide-react';
import { ScreenId } from '../../../base/screenId.ts';
import { Button } from '../../../kit/buttons/Button.tsx';
import { Tooltip } from '../../../kit/buttons/Tooltip.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { OnlineOrderDock } from '../../online/watcher/OnlineOrderDock.tsx';

export interface CounterTopBarProps {
  /** While a bill is being saved, the screen can't be left. */
  readonly isSaving: boolean;
  readonly onExit: () => void;
  readonly onSync: () => void;
  readonly isSyncing: boolean;
  readonly onSettings: () => void;
}

export function CounterTopBar({ isSaving, onExit, onSync, isSyncing, onSettings }: CounterTopBarProps) {
  const { t } = useLanguage();
  return (
    <header className="bar" inert={isSaving}>
      <Button kind="outline" size="form" shortcut="CTRL+ESC" onClick={onExit}>
        <LogOut />
        {t('counter.exitPos')}
      </Button>
      <h1 className="cut">{t('counter.posBilling')}</h1>
      <OnlineOrderDock screen={ScreenId.COUNTER_BILLING} />
      <span className="grow" />
      <Tooltip text={t('counter.refreshMasterData')}>
        <Button kind="text" disabled={isSyncing} onClick={onSync}>
          <RefreshCw className={isSyncing ? 'spins' : undefined} />
          {t(isSyncing ? 'counter.syncing' : 'counter.syncData')}
        </Button>
      </Tooltip>
      <Button kind="text" shortcut="CTRL+S" onClick={onSettings}>
        <Settings />
        {t('counter.settings')}
      </Button>
    </header>
  );
}
