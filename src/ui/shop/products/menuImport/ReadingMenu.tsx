import { Sheet } from '../../../frame/pages/Sheet.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { menuImportText } from '../../../locales/features/menuImport.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import type { MenuImportDesk, MenuImportView } from './menuImportDesk.ts';
import { ocrProgressText } from './readingWords.ts';

interface ReadingMenuProps {
  readonly desk: MenuImportDesk;
  readonly view: MenuImportView;
}

export function ReadingMenu({ desk, view: { fileName, status } }: ReadingMenuProps) {
  const { t } = useLanguage();
  return (
    <Sheet title={<bdi>{fileName}</bdi>}>
      <div className="readsMenu">
        <p role="status">{(status && ocrProgressText(t, status)) ?? t('menuImport.reading')}</p>
        <Button kind="outline" size="form" onClick={desk.cancel}>
          {menuImportText(t, 'ocrCancel')}
        </Button>
      </div>
    </Sheet>
  );
}
