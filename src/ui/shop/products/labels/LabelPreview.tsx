import { useMemo, useState } from 'react';
import type { Product } from '../../../../rules/shop/products/productRecord.ts';
import { useShop } from '../../../base/ShopProvider.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { Dialog } from '../../../kit/over/Dialog.tsx';
import { ErrorAlert } from '../../../kit/says/ErrorAlert.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { PaperTree } from '../../../printing/PaperTree.tsx';
import { usePrintWindow } from '../../../printing/usePrintWindow.tsx';
import { labelPrintCss, labelScreenCss } from './browser/labelPrintCss.ts';
import { LabelsPaper } from './LabelsPaper.tsx';
import { type LabelSettings, labelCodeOf } from './labelDesk.ts';
import { labelPresetOf } from './labelPresets.ts';

export interface LabelPreviewProps {
  readonly settings: LabelSettings;
  /** Each product is listed once for each of its labels. */
  readonly products: readonly Product[];
  readonly onClose: () => void;
}

const WINDOW_PX = { width: 800, height: 1100 };

/** The labels as they will be printed, with the button that prints them. */
export function LabelPreview({ settings, products, onClose }: LabelPreviewProps) {
  const { t, lang, dir } = useLanguage();
  const { money } = useShop();
  const openPrintWindow = usePrintWindow();
  const [isBlocked, setBlocked] = useState(false);
  const preset = labelPresetOf(settings.preset);
  const paper = useMemo(() => {
    const { source, printPrice, printName, format } = settings;
    const labels = products.map((product) => ({
      price: printPrice ? money.formatMoney(product.sellingPrice) : null,
      name: printName ? product.title : null,
      code: labelCodeOf(product, source),
    }));
    return <LabelsPaper preset={preset} format={format} labels={labels} noBarcode={t('labelprint.noBarcode')} />;
  }, [settings, products, preset, money, t]);

  const print = () => {
    const opened = openPrintWindow(WINDOW_PX.width, WINDOW_PX.height);
    setBlocked(opened === null);
    opened?.print({ title: 'Print Labels', css: labelPrintCss(preset), lang, dir, body: paper });
  };

  return (
    <Dialog
      open
      width="wide"
      className="labelPreview"
      title={
        <>
          {t('labelprint.printLabels')}
          <small>
            {t('labelprint.labelCount', { count: products.length })} • <bdi>{preset.label}</bdi>
          </small>
        </>
      }
      onClose={onClose}
      footer={
        <>
          <Button kind="outline" onClick={onClose}>
            {t('common.close')}
          </Button>
          <Button kind="next" onClick={print}>
            {t('labelprint.print')}
          </Button>
        </>
      }
    >
      {isBlocked && <ErrorAlert>{t('labelprint.popupBlocked')}</ErrorAlert>}
      <PaperTree css={labelScreenCss}>
        <div dir={dir}>{paper}</div>
      </PaperTree>
    </Dialog>
  );
}
