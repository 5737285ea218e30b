import { Sparkles } from 'lucide-react';
import { type ComponentType, type MouseEvent, useState } from 'react';
import { useShop } from '../../../base/ShopProvider.tsx';
import type { OnNavigate } from '../../../base/screenData.ts';
import { REPORT_SCREEN_CODES } from '../../../frame/screenRights.ts';
import { classNames } from '../../../kit/base/classNames.ts';
import { Button } from '../../../kit/buttons/Button.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { useAuth } from '../../../session/auth/AuthProvider.tsx';

/** The assistant's panel; its code may be loaded when it is first opened. */
export type AssistantPanel = ComponentType<{
  readonly onClose: () => void;
  readonly onNavigate: OnNavigate;
}>;

export interface AskAiButtonProps {
  readonly panel: AssistantPanel;
  readonly onNavigate: OnNavigate;
}

const USED = 'zelmar.askai.used';

/** Shown to users who may see any report, since the answers come from the reports. */
export function AskAiButton({ panel: Panel, onNavigate }: AskAiButtonProps) {
  const { t } = useLanguage();
  const { store } = useShop();
  const { hasPermission } = useAuth();
  const [open, setOpen] = useState(false);
  if (!REPORT_SCREEN_CODES.some((code) => hasPermission(code))) return null;
  const isNew = store.get(USED) !== '1';
  const toggle = ({ detail }: MouseEvent) => {
    if (detail > 1) return; // the second click of a double click would close the panel at once
    if (isNew) store.set(USED, '1');
    setOpen(!open);
  };
  return (
    <>
      <Button
        kind="outline"
        size="form"
        className={classNames('ask-ai', isNew && 'glow')}
        aria-expanded={open}
        aria-haspopup="dialog"
        onClick={toggle}
      >
        <Sparkles />
        {t('assistant.title')}
        {isNew && <span className="tag">{t('assistant.newTag')}</span>}
      </Button>
      {open && (
        <div className="ask-ai-panel">
          <Panel onClose={() => setOpen(false)} onNavigate={onNavigate} />
        </div>
      )}
    </>
  );
}
