import { CircleAlert } from 'lucide-react';
import { useEffect, useEffectEvent, useRef } from 'react';
import type { ProductDetail } from '../../../../contracts/records.ts';
import { isRecord, type JsonRecord, text } from '../../../../rules/values.ts';
import { useShop } from '../../../base/ShopProvider.tsx';
import { ScreenId } from '../../../base/screenId.ts';
import { useDesk } from '../../../base/useDesk.tsx';
import { AdminLayout } from '../../../frame/AdminLayout.tsx';
import { Page } from '../../../frame/pages/Page.tsx';
import { checkImageFile, compressImage } from '../../../kit/choices/pictures/browser/imageFile.ts';
import { EmptyState } from '../../../kit/empty/EmptyState.tsx';
import { Button } from '../../../kit/keys/Button.tsx';
import { ConfirmDialog } from '../../../kit/over/ConfirmDialog.tsx';
import { useToast } from '../../../kit/over/ToastProvider.tsx';
import { FormSkeleton } from '../../../kit/skeletons/FormSkeleton.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { useAuth } from '../../../session/auth/AuthProvider.tsx';
import { useReasons } from '../options/useReasons.tsx';
import { FormCards } from './FormCards.tsx';
import { type Agreed, createProductFormDesk, type FormNews, type FormOpening } from './productFormDesk.ts';
import { useSaveKey } from './useSaveKey.tsx';
import './productForm.css';

export interface ProductFormProps {
  /** `product` to change it, and `turnOnTracking` with it; `prefillBarCode` of a code that belongs to nothing yet. */
  readonly screenData: Readonly<JsonRecord>;
  readonly onNavigate: (screen: string, data?: Readonly<JsonRecord>) => void;
  readonly onLogout: () => void;
}

const PICTURE_MAX_BYTES = 10 * 1024 * 1024;

const isProduct = (value: unknown): value is ProductDetail => isRecord(value);

const openingOf = ({ product, prefillBarCode, turnOnTracking }: Readonly<JsonRecord>): FormOpening => ({
  product: isProduct(product) ? product : null,
  barcode: text(prefillBarCode) ?? '',
  turnOnTracking: turnOnTracking === true,
});

async function smallPictureOf(file: File) {
  const { ok } = await checkImageFile(file, PICTURE_MAX_BYTES);
  return ok ? compressImage(file).catch(() => null) : null;
}

/** Where a product is made or changed. */
export default function ProductForm({ screenData, onNavigate, onLogout }: ProductFormProps) {
  const { t } = useLanguage();
  const { hasPermission } = useAuth();
  const { showToast } = useToast();
  const shop = useShop();
  const say = useReasons();
  const opening = openingOf(screenData);
  const toList = () => onNavigate(ScreenId.PRODUCTS);
  const [desk, view] = useDesk(() => createProductFormDesk(opening, { ...shop, catalog: shop.calls.catalog, onDone: toList }));
  const { state, progress, news } = view;
  const isNew = opening.product === null;
  const maySave = hasPermission(isNew ? 'ACCESS_PRODUCT_CREATE' : 'ACCESS_PRODUCT_EDIT');
  const save = (agreed?: Agreed) => void (maySave && desk.save(agreed));
  const page = useRef<HTMLDivElement>(null);
  useSaveKey(page, save);

  const tell = useEffectEvent(({ type, words }: FormNews) =>
    showToast(
      type,
      words
        .map((each) => say([each]))
        .join(' ')
        .trim(),
    ),
  );
  useEffect(() => {
    if (news) tell(news);
  }, [news]);

  return (
    <AdminLayout
      currentScreen={ScreenId.PRODUCT_FORM}
      title={t(isNew ? 'catalog.addProduct' : 'catalog.editProduct')}
      back={{ text: t('common.back'), onBack: () => progress === 'typing' && toList() }}
      actions={
        maySave && (
          <Button
            kind="next"
            size="form"
            shortcut="CTRL+S"
            disabled={state !== 'ready'}
            busy={progress !== 'typing'}
            busyText={t('catalog.saving')}
            onClick={() => save()}
          >
            {t(isNew ? 'catalog.saveProduct' : 'catalog.updateProduct')}
          </Button>
        )
      }
      onNavigate={onNavigate}
      onLogout={onLogout}
    >
      <div className="productForm" ref={page}>
        {state === 'loading' ? (
          <Page>
            <FormSkeleton fields={8} />
          </Page>
        ) : state === 'failed' ? (
          <Page>
            <EmptyState icon={<CircleAlert />} title={t('catalog.unableLoadForm')} hint={t('catalog.formLoadError')}>
              <Button kind="outline" onClick={toList}>
                {t('common.back')}
              </Button>
              <Button kind="outline" onClick={() => void desk.load()}>
                {t('catalog.retry')}
              </Button>
            </EmptyState>
          </Page>
        ) : (
          <FormCards
            desk={desk}
            view={view}
            scrollToStock={opening.turnOnTracking}
            onPicture={(file) => void desk.takePicture(smallPictureOf(file))}
          />
        )}
      </div>
      <ConfirmDialog
        open={view.asks === 'zeroPrice'}
        title={t('catalog.zeroPriceTitle')}
        danger={false}
        cancel={t('catalog.keepEditing')}
        confirm={t('catalog.saveAnyway')}
        onClose={desk.forgetQuestion}
        onConfirm={() => save({ zeroPrice: true })}
      >
        {t('catalog.zeroPriceMessage', { amount: shop.money.formatMoney(0) })}
      </ConfirmDialog>
    </AdminLayout>
  );
}
