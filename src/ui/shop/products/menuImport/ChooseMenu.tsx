import { Camera, Download, FileSpreadsheet, Images } from 'lucide-react';
import { useSettings } from '../../../base/ShopProvider.tsx';
import { DEFAULT_PHONE_CODE } from '../../../base/settings/businessSettings.ts';
import { Sheet } from '../../../frame/pages/Sheet.tsx';
import { FileButton } from '../../../kit/choices/FileButton.tsx';
import { menuImportText } from '../../../locales/features/menuImport.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { shrinkImageForUpload } from '../reading/browser/shrinkImageForUpload.ts';
import { OCR_MAX_MB } from '../reading/fileKinds.ts';
import type { MenuImportDesk } from './menuImportDesk.ts';
import { SAMPLE_MENU_FILE, sampleMenuUrl } from './rows/sampleMenu.ts';

const SHEET_ACCEPT = '.csv,.xlsx,text/csv,application/vnd.openxmlformats-officedocument.spreadsheetml.sheet';
const PHOTO_ACCEPT = '.jpg,.jpeg,.png,.webp,.pdf,image/jpeg,image/png,image/webp,application/pdf';

export function ChooseMenu({ desk }: { readonly desk: MenuImportDesk }) {
  const { t } = useLanguage();
  const isIndia = useSettings().getCountryPhoneCode() === DEFAULT_PHONE_CODE;
  const read = (file: File) => void desk.read(file, () => shrinkImageForUpload(file));
  return (
    <div className="two menuFiles">
      <Sheet title={menuImportText(t, 'ocrSheetTitle')} note={menuImportText(t, 'ocrSheetHint')}>
        <FileButton accept={SHEET_ACCEPT} icon={<FileSpreadsheet />} onFile={read}>
          {t('menuImport.choose')}
        </FileButton>
        <p>{t('catalog.importTemplateColumns')}</p>
        <p>{t(isIndia ? 'catalog.importTaxHint' : 'catalog.importTaxHintIntl')}</p>
        <a className="flat framed form" href={sampleMenuUrl()} download={SAMPLE_MENU_FILE}>
          <Download />
          {t('menuImport.downloadTemplate')}
        </a>
      </Sheet>
      <Sheet title={menuImportText(t, 'ocrFeature')}>
        <FileButton accept={PHOTO_ACCEPT} icon={<Images />} onFile={read}>
          {t('menuImport.choosePhoto')}
        </FileButton>
        <p>{menuImportText(t, 'ocrPhotoHint', { max: OCR_MAX_MB })}</p>
        <p>{menuImportText(t, 'ocrBestWith')}</p>
        <FileButton accept="image/*" camera icon={<Camera />} onFile={read}>
          {t('menuImport.takePhoto')}
        </FileButton>
      </Sheet>
    </div>
  );
}
