import { Download, ExternalLink, Printer, Tv } from 'lucide-react';
import { useMemo, useSyncExternalStore } from 'react';
import { POSTER_COLOURS } from '../../../../rules/shop/online/store/qrDesign.ts';
import { saveFile } from '../../../base/browser/saveFile.ts';
import { useOutcomeToast } from '../../../base/outcome/useOutcomeToast.tsx';
import { useShop } from '../../../base/ShopProvider.tsx';
import type { OnNavigate } from '../../../base/screenData.ts';
import { ScreenId } from '../../../base/screenId.ts';
import { useDesk } from '../../../base/useDesk.tsx';
import { useSaid } from '../../../base/useSaid.tsx';
import { Sheet } from '../../../frame/pages/Sheet.tsx';
import { SettingsLayout } from '../../../frame/SettingsLayout.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { svgDataUrl } from '../../../kit/codes/qrSvg.ts';
import { ErrorAlert } from '../../../kit/says/ErrorAlert.tsx';
import { SettingsSkeleton } from '../../../kit/skeletons/SettingsSkeleton.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { textDirection } from '../../../locales/languages.ts';
import { withoutSign } from '../../../locales/withoutSign.ts';
import { usePrintWindow } from '../../../printing/usePrintWindow.tsx';
import { useAuth } from '../../../session/auth/AuthProvider.tsx';
import { storeCode } from '../storeLook/storeCode.ts';
import { svgToPng } from './browser/svgToPng.ts';
import { CopyButton } from './CopyButton.tsx';
import { DesignCard } from './DesignCard.tsx';
import { PlacesCard } from './PlacesCard.tsx';
import { Poster } from './Poster.tsx';
import posterCss from './poster.css?inline';
import { posterWords } from './posterWords.ts';
import { ShareWays } from './ShareWays.tsx';
import { createShareDesk } from './shareDesk.ts';
import { usePosterTexts } from './usePosterTexts.tsx';
import './poster.css';
import './share.css';

export interface ShareSettingsProps {
  readonly onNavigate: OnNavigate;
  readonly onLogout: () => void;
}

const PNG_SIDE = 1200; // px, sharp on a page of A4
const PRINT_CSS = `@page { size: A5; margin: 10mm } body { margin: 0 } ${posterCss}`;
/** "Share your store": its link, its QR code, and a poster for the tables. */
export default function ShareSettings({ onNavigate, onLogout }: ShareSettingsProps) {
  const { t } = useLanguage();
  const say = useSaid();
  const { hasPermission, selectedBusiness } = useAuth();
  const mayEdit = hasPermission('ACCESS_BUSINESS_EDIT');
  const shop = useShop();
  const [desk, { store, problem, tvLanguage }] = useDesk(() => createShareDesk(shop, selectedBusiness?.businessName ?? ''));
  const { draft } = desk;
  const look = useSyncExternalStore(draft.subscribe, draft.view);
  useOutcomeToast(draft);
  const { edited: design } = look;
  const openPrintWindow = usePrintWindow();
  const texts = usePosterTexts(tvLanguage);

  const code = useMemo(() => {
    const svg = store ? storeCode(store.storeUrl, 'qr', design, store.name) : '';
    return svg && svgDataUrl(svg);
  }, [store, design]);
  const poster = store && (
    <Poster
      words={posterWords(store, design, texts.lang, texts.t)}
      background={POSTER_COLOURS[design.poster]}
      paper={design.bg}
      code={code}
    />
  );
  const message = store ? t('share.message', { name: store.name, link: store.storeUrl }) : '';

  async function download() {
    if (!store) return;
    try {
      const [, content = ''] = (await svgToPng(code, PNG_SIDE)).split(',');
      saveFile({ content, type: 'image/png', name: `${store.slug}-qr.png` });
    } catch (error) {
      shop.log('share.noPicture', { error: String(error) });
      draft.tell(false, 'share.downloadFailed');
    }
  }

  function printQrPoster() {
    if (!store) return;
    const { lang } = texts;
    openPrintWindow(560, 800)?.print({ title: `${store.slug} QR`, css: PRINT_CSS, lang, dir: textDirection(lang), body: poster });
  }

  const preview = store?.slug && (
    <Sheet title={t('share.previewTitle')} note={t('share.previewSub')}>
      <div className="poster-preview">{poster}</div>
      <div className="buttons">
        <Button kind="outline" size="form" disabled={!code} onClick={printQrPoster}>
          <Printer />
          {t('share.print')}
        </Button>
        <Button kind="outline" size="form" disabled={!code} onClick={() => void download()}>
          <Download />
          {withoutSign(t('share.qrOnly'))}
        </Button>
      </div>
    </Sheet>
  );

  return (
    <SettingsLayout
      activeScreen={ScreenId.SETTINGS_SHARE}
      title={t('share.title')}
      onNavigate={onNavigate}
      onLogout={onLogout}
      readOnly={!mayEdit}
      preview={preview}
    >
      <div className="share-store">
        {problem && <ErrorAlert onClose={desk.closeProblem}>{say(problem)}</ErrorAlert>}
        {!store && !problem && <SettingsSkeleton sections={2} togglesPerSection={3} />}
        {store && (
          <div className="lead-line">
            <p className="lead">{t('share.intro')}</p>
            {store.storeUrl && (
              <a className="flat framed form" href={store.storeUrl} target="_blank" rel="noopener noreferrer">
                <ExternalLink />
                {withoutSign(t('share.openStore'))}
              </a>
            )}
          </div>
        )}
        {store?.slug === '' && <ErrorAlert kind="warning">{t('share.noSlug')}</ErrorAlert>}
        {store?.slug && (
          <>
            {!store.isLive && <ErrorAlert kind="info">{t('share.notLive')}</ErrorAlert>}
            <ShareWays
              store={store}
              message={message}
              onDownload={code ? () => void download() : null}
              onPrint={code ? printQrPoster : null}
              onCopied={() => draft.tell(true, 'share.linkCopied')}
            />
            {mayEdit && <DesignCard draft={draft} look={look} usualCta={texts.t('share.ctaDefault')} />}
            <button type="button" className="flat framed tv" onClick={() => onNavigate(ScreenId.SETTINGS_TV_MENU)}>
              <Tv />
              <span>
                <b>{t('share.tvTitle')}</b>
                <small>{t('share.tvSub')}</small>
              </span>
              {t('share.open')}
            </button>
            <Sheet
              title={t('share.messageTitle')}
              end={<CopyButton text={message} label={t('share.copy')} onCopied={() => draft.tell(true, 'share.messageCopied')} />}
            >
              <p className="bubble" dir="auto">
                {message}
              </p>
              <p className="hint">{t('share.messageTip')}</p>
            </Sheet>
            <PlacesCard />
          </>
        )}
      </div>
    </SettingsLayout>
  );
}
