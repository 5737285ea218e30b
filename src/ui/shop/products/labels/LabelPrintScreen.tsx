import { ListChecks } from 'lucide-react';
import { useMemo, useState } from 'react';
import { useShop } from '../../../base/ShopProvider.tsx';
import type { OnNavigate } from '../../../base/screenData.ts';
import { ScreenId } from '../../../base/screenId.ts';
import { useDesk } from '../../../base/useDesk.tsx';
import { useSaid } from '../../../base/useSaid.tsx';
import { AdminLayout } from '../../../frame/AdminLayout.tsx';
import { ListFrame } from '../../../frame/pages/ListFrame.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { Select } from '../../../kit/choices/Select.tsx';
import { Toolbar } from '../../../kit/data/Toolbar.tsx';
import { SearchInput } from '../../../kit/fields/SearchInput.tsx';
import { ErrorAlert } from '../../../kit/says/ErrorAlert.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { CategorySelect } from '../CategorySelect.tsx';
import { LabelFields } from './LabelFields.tsx';
import { LabelPreview } from './LabelPreview.tsx';
import { LabelTable } from './LabelTable.tsx';
import { createLabelDesk, LABEL_PAGE_SIZES, labelledProducts, labelsChosen } from './labelDesk.ts';
import './labelPrint.css';

export interface LabelPrintScreenProps {
  readonly onNavigate: OnNavigate;
  readonly onLogout: () => void;
}

/** Prints labels with price and barcode, for the shelf or for the goods themselves. */
export default function LabelPrintScreen({ onNavigate, onLogout }: LabelPrintScreenProps) {
  const { t } = useLanguage();
  return (
    <AdminLayout
      currentScreen={ScreenId.LABEL_PRINT}
      title={t('sidebar.labelPrint')}
      onNavigate={onNavigate}
      onLogout={onLogout}
      actions={
        <Button kind="outline" size="form" onClick={() => onNavigate(ScreenId.PRODUCTS)}>
          {t('labelprint.backToProducts')}
        </Button>
      }
    >
      <Labels />
    </AdminLayout>
  );
}

function Labels() {
  const { t } = useLanguage();
  const shop = useShop();
  const [desk, view] = useDesk(() => createLabelDesk(shop));
  const [isPreviewing, setPreviewing] = useState(false);
  const { chosen, problem, settings } = view;
  const products = useMemo(() => labelledProducts(chosen), [chosen]);
  const say = useSaid();
  return (
    <>
      <ListFrame
        tools={
          <Toolbar
            end={
              <div className="labelTools">
                <span>{t('labelprint.show')}</span>
                <Select
                  label={t('labelprint.entries')}
                  options={LABEL_PAGE_SIZES.map((size) => ({ value: String(size), text: String(size) }))}
                  value={String(view.pageSize)}
                  onChange={(size) => desk.setPageSize(Number(size))}
                />
                <span>{t('labelprint.entries')}</span>
              </div>
            }
          >
            <div className="labelSearch">
              <SearchInput
                label={t('billing.searchProducts')}
                placeholder={t('billing.searchProducts')}
                clearLabel={t('labelprint.clear')}
                value={view.typed}
                onChange={desk.type}
              />
              <CategorySelect
                all={t('labelprint.allCategories')}
                categories={view.categories}
                value={view.categoryId}
                onChange={desk.pickCategory}
              />
            </div>
          </Toolbar>
        }
        filters={<LabelFields settings={settings} onChange={desk.set} />}
        problem={problem !== null && <ErrorAlert onClose={desk.forgetProblem}>{say(problem)}</ErrorAlert>}
      >
        <LabelTable view={view} desk={desk} />
        <div className="labelsChosen">
          {chosen.size > 0 && (
            <>
              <ListChecks />
              <b>{t('labelprint.selectionSummary', { products: chosen.size, labels: labelsChosen(chosen) })}</b>
              <Button kind="link" onClick={desk.clear}>
                {t('labelprint.clear')}
              </Button>
            </>
          )}
          <Button kind="next" size="form" className="end" disabled={chosen.size === 0} onClick={() => setPreviewing(true)}>
            {t('labelprint.previewPrint')}
          </Button>
        </div>
      </ListFrame>
      {isPreviewing && products.length > 0 && (
        <LabelPreview settings={settings} products={products} onClose={() => setPreviewing(false)} />
      )}
    </>
  );
}
