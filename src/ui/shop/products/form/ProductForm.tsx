import { CircleAlert } from 'lucide-react';
import { useEffect, useEffectEvent, useRef } from 'react';
import { useShop } from '../../../base/ShopProvider.tsx';
import type { OnNavigate, ScreenData } from '../../../base/screenData.ts';
import { ScreenId } from '../../../base/screenId.ts';
import { useDesk } from '../../../base/useDesk.tsx';
import { useSaid } from '../../../base/useSaid.tsx';
import { AdminLayout } from '../../../frame/AdminLayout.tsx';
import { Page } from '../../../frame/pages/Page.tsx';
import { RetryButton } from '../../../frame/pages/RetryButton.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { checkImageFile, compressImage } from '../../../kit/choices/pictures/browser/imageFile.ts';
import { EmptyState } from '../../../kit/empty/EmptyState.tsx';
import { ConfirmDialog } from '../../../kit/over/ConfirmDialog.tsx';
import { useToast } from '../../../kit/over/ToastProvider.tsx';
import { FormSkeleton } from '../../../kit/skeletons/FormSkeleton.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { useAuth } from '../../../session/auth/AuthProvider.tsx';
import { shrinkImageForUpload } from '../reading/browser/shrinkImageForUpload.ts';
import { FormCards } from './FormCards.tsx';
import { PacketQuestions } from './packet/PacketQuestions.tsx';
import { PhotoConfirmDialog } from './packet/PhotoConfirmDialog.tsx';
import { createPacketDesk } from './packet/packetDesk.ts';
import { createProductFormDesk, type FormNews, type FormOpening } from './productFormDesk.ts';
import { useSaveKey } from './useSaveKey.tsx';
import './productForm.css';

export interface ProductFormProps {
  /** `product`: the one to change. `turnOnTracking`: begins to track its stock. `prefillBarCode`: a scanned code that no product has yet. */
  readonly screenData: ScreenData<'productForm'>;
  readonly onNavigate: OnNavigate;
  readonly onLogout: () => void;
}

const PICTURE_MAX_BYTES = 10 * 1024 * 1024;

const openingOf = ({ product, prefillBarCode, turnOnTracking = false }: ScreenData<'productForm'>): FormOpening => ({
  product: product ?? null,
  barcode: prefillBarCode ?? '',
  turnOnTracking,
});

const pictureOf = (file: File) => compressImage(file).catch(() => null);

async function checkedPictureOf(file: File) {
  const { ok } = await checkImageFile(file, PICTURE_MAX_BYTES);
  return ok ? pictureOf(file) : null;
}

/** The screen on which a product is created or changed. */
export default function ProductForm({ screenData, onNavigate, onLogout }: ProductFormProps) {
  const { t } = useLanguage();
  const { hasPermission } = useAuth();
  const { showToast } = useToast();
  const shop = useShop();
  const say = useSaid();
  const opening = openingOf(screenData);
  const toList = () => onNavigate(ScreenId.PRODUCTS);
  const { catalog } = shop.calls;
  const [desk, view] = useDesk(() => createProductFormDesk(opening, { ...shop, catalog, onDone: toList }));
  const [packet, packetView] = useDesk(() =>
    createPacketDesk<File>({ ...shop, catalog, form: desk, shrink: shrinkImageForUpload, pictureOf }),
  );
  const { state, progress, news } = view;
  const isNew = opening.product === null;
  const maySave = hasPermission(isNew ? 'ACCESS_PRODUCT_CREATE' : 'ACCESS_PRODUCT_EDIT');
  const save = ({ zeroPrice = false, photoChecked = false } = {}) =>
    void (maySave && desk.save({ zeroPrice, isUnchecked: !photoChecked && packet.needsPhotoConfirm() }));
  const page = useRef<HTMLDivElement>(null);
  useSaveKey(page, save);

  const tell = useEffectEvent(({ type, words }: FormNews) =>
    showToast(
      type,
      words
        .map((each) => say(each))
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
              <RetryButton kind="outline" onRetry={() => void desk.load()} />
            </EmptyState>
          </Page>
        ) : (
          <FormCards
            desk={desk}
            view={view}
            scrollToStock={opening.turnOnTracking}
            onPicture={(file) => void desk.takePicture(checkedPictureOf(file))}
            packet={packet}
            packetView={packetView}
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
      {view.asks === 'photo' && (
        <PhotoConfirmDialog
          lines={packet.linesToCheck()}
          onClose={desk.forgetQuestion}
          onSave={() => save({ zeroPrice: true, photoChecked: true })}
        />
      )}
      <PacketQuestions
        desk={packet}
        asks={packetView.asks}
        onOpenProduct={(product) => onNavigate(ScreenId.PRODUCT_DETAIL, { product, productId: product.serverId })}
      />
    </AdminLayout>
  );
}
