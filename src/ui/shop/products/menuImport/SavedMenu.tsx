import { Check } from 'lucide-react';
import type { AddedMenu } from '../../../../rules/shop/products/addedMenu.ts';
import { Sheet } from '../../../frame/pages/Sheet.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { translateRowIssue } from './rows/rowIssues.ts';

interface SavedMenuProps {
  readonly result: AddedMenu;
  readonly onProducts: () => void;
  readonly onAnother: () => void;
}

const NEEDS = { barcodeRequired: 'settingsScreens.importNeedBarcode', skuRequired: 'settingsScreens.importNeedSku' } as const;

export function SavedMenu({ result, onProducts, onAnother }: SavedMenuProps) {
  const { t } = useLanguage();
  const { added, categoriesAdded, skipped, errors, codeRefused } = result;
  const reasons = [
    ...codeRefused.map(({ name, reason }) => t(NEEDS[reason], { name })),
    ...errors.map((error) => translateRowIssue(t, error)),
  ];
  return (
    <Sheet title={t('catalog.importDoneAdded', { count: added })} icon={<Check className="good" />}>
      <div className="savedMenu">
        {categoriesAdded > 0 && <p>{t('catalog.importDoneCategories', { count: categoriesAdded })}</p>}
        {skipped > 0 && <p>{t('catalog.importDoneSkipped', { count: skipped })}</p>}
        {reasons.length > 0 && (
          <>
            <p>{t('catalog.importErrorsSkipped', { count: reasons.length })}</p>
            <ul>
              {reasons.map((reason, at) => (
                // biome-ignore lint/suspicious/noArrayIndexKey: two items may have the same name and the same fault
                <li key={at} dir="auto">
                  {reason}
                </li>
              ))}
            </ul>
          </>
        )}
        <div className="act">
          <Button kind="outline" size="form" onClick={onAnother}>
            {t('catalog.importAnother')}
          </Button>
          <Button kind="next" size="form" onClick={onProducts}>
            {t('catalog.importGoProducts')}
          </Button>
        </div>
      </div>
    </Sheet>
  );
}
