import { Pencil } from 'lucide-react';
import type { ReactNode } from 'react';
import { Sheet } from '../../../../frame/pages/Sheet.tsx';
import { Button } from '../../../../kit/buttons/Button.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import type { ReceiptSettingsDesk, ReceiptSettingsView, TypedText } from './receiptSettingsDesk.ts';

export interface TextCardProps {
  readonly title: string;
  /** The texts that are edited on this card. */
  readonly texts: readonly TypedText[];
  readonly desk: Pick<ReceiptSettingsDesk, 'saveTexts'>;
  readonly view: Pick<ReceiptSettingsView, 'unsavedTexts' | 'isSavingTexts'>;
  readonly mayEdit: boolean;
  readonly children: ReactNode;
}

/** Any card's button saves the texts of all cards; the button stands out on the card where something was typed. */
export function TextCard({ title, texts, desk, view: { unsavedTexts, isSavingTexts }, mayEdit, children }: TextCardProps) {
  const { t } = useLanguage();
  const isUnsaved = unsavedTexts.length > 0;
  return (
    <Sheet title={title} flush>
      {children}
      {mayEdit && (
        <div className="act-row">
          <p className="unsaved" role="status">
            {isUnsaved && (
              <>
                <Pencil />
                {t('settingsScreens.textsUnsaved')}
              </>
            )}
          </p>
          <Button
            kind={texts.some((name) => unsavedTexts.includes(name)) ? 'next' : 'raised'}
            size="form"
            disabled={!isUnsaved && !isSavingTexts}
            busy={isSavingTexts}
            busyText={t('settings.saving')}
            onClick={() => void desk.saveTexts()}
          >
            {t('settingsScreens.saveTexts')}
          </Button>
        </div>
      )}
    </Sheet>
  );
}
