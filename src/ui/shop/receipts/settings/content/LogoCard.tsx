import { Trash2, Upload } from 'lucide-react';
import { useRef } from 'react';
import { Sheet } from '../../../../frame/pages/Sheet.tsx';
import { useAfter } from '../../../../kit/base/useAfter.tsx';
import { Button } from '../../../../kit/buttons/Button.tsx';
import { FileButton } from '../../../../kit/choices/FileButton.tsx';
import { checkImageFile, readAsDataUrl } from '../../../../kit/choices/pictures/browser/imageFile.ts';
import { IMAGE_ACCEPT } from '../../../../kit/choices/pictures/imageRules.ts';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import type { ReceiptSettingsDesk } from './receiptSettingsDesk.ts';

export interface LogoCardProps {
  readonly desk: Pick<ReceiptSettingsDesk, 'setLogo' | 'refuse'>;
  /** The address of the picture; empty when there is none. */
  readonly logo: string;
  readonly isBusy: boolean;
  readonly mayEdit: boolean;
}

const LOGO_MAX_BYTES = 500 * 1024;

export function LogoCard({ desk, logo, isBusy, mayEdit }: LogoCardProps) {
  const { t } = useLanguage();
  const buttons = useRef<HTMLDivElement>(null);
  const isSaving = useAfter(isBusy);
  async function upload(file: File) {
    if (file.size > LOGO_MAX_BYTES) return desk.refuse('receipt.logoSize');
    const { ok } = await checkImageFile(file, LOGO_MAX_BYTES);
    const picture = ok ? await readAsDataUrl(file).catch(() => null) : null;
    if (picture === null) return desk.refuse('receipt.logoType');
    await desk.setLogo(picture);
  }
  async function remove() {
    await desk.setLogo(null);
    // The Remove button disappears with the logo and would take the focus with it.
    if (document.activeElement === document.body) buttons.current?.querySelector('input')?.focus();
  }
  return (
    <Sheet title={t('settingsScreens.cardLogo')} note={t('settingsScreens.logoHelp')} flush>
      <div className="act-row">
        {logo ? <img src={logo} alt={t('settingsScreens.cardLogo')} /> : <p>{t('settingsScreens.logoNone')}</p>}
        <p role="status">{isSaving && t('settings.saving')}</p>
        {mayEdit && (
          <div className="end" ref={buttons}>
            {logo && (
              <Button kind="outline" size="form" busy={isBusy} onClick={() => void remove()}>
                <Trash2 />
                {t('settingsScreens.logoRemove')}
              </Button>
            )}
            <FileButton accept={IMAGE_ACCEPT} onFile={(file) => void upload(file)} icon={<Upload />}>
              {t('settingsScreens.logoUpload')}
            </FileButton>
          </div>
        )}
      </div>
    </Sheet>
  );
}
