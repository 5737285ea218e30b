import { Download, FileSpreadsheet } from 'lucide-react';
import { FileButton } from '../../../kit/choices/FileButton.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { CUSTOMER_TEMPLATE_FILE, customerTemplateUrl } from './customerTemplate.ts';
import { IMPORT_ACCEPT, IMPORT_LIMITS } from './importRows.ts';

interface FileStepProps {
  readonly isBusy: boolean;
  readonly onFile: (file: File) => void;
}

export function FileStep({ isBusy, onFile }: FileStepProps) {
  const { t } = useLanguage();
  return (
    <>
      <ol>
        <li>
          {t('customerImport.step1')}
          <a className="flat framed form" href={customerTemplateUrl()} download={CUSTOMER_TEMPLATE_FILE}>
            <Download />
            {t('customerImport.downloadTemplate')}
          </a>
        </li>
        <li>
          {t('customerImport.step2')}
          <small>{t('customerImport.columns')}</small>
        </li>
        <li>{t('customerImport.step3')}</li>
      </ol>
      <FileButton accept={IMPORT_ACCEPT} disabled={isBusy} icon={<FileSpreadsheet />} onFile={onFile}>
        <b>{t(isBusy ? 'customerImport.reading' : 'customerImport.chooseFile')}</b>
        <small>{t('customerImport.fileHint', IMPORT_LIMITS)}</small>
      </FileButton>
    </>
  );
}
