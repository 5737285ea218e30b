import { Download, MessageCircle, Printer, Share2 } from 'lucide-react';
import type { ReactElement } from 'react';
import type { SharedStore } from '../../../../rules/shop/online/store/storefrontRecord.ts';
import { whatsAppChatLink } from '../../../base/links/chatLink.ts';
import { useShop } from '../../../base/ShopProvider.tsx';
import { Sheet } from '../../../frame/pages/Sheet.tsx';
import { TextInput } from '../../../kit/fields/TextInput.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { withoutScheme } from '../storeLook/storeCode.ts';
import { CopyButton } from './CopyButton.tsx';

export interface ShareWaysProps {
  readonly store: SharedStore;
  readonly message: string;
  /** Null when there is no code. */
  readonly onDownload: (() => void) | null;
  readonly onPrint: (() => void) | null;
  readonly onCopied: () => void;
}

/** The link to the store, and all ways to share it. */
export function ShareWays({ store: { name, storeUrl }, message, onDownload, onPrint, onCopied }: ShareWaysProps) {
  const { t } = useLanguage();
  const { log } = useShop();
  const shareElsewhere = () =>
    navigator
      .share({ title: name, text: name, url: storeUrl })
      .catch((error: unknown) => log('share.notShared', { error: String(error) }));
  const face = (icon: ReactElement, title: string, sub: string) => (
    <>
      {icon}
      <span>
        <b>{title}</b>
        <small>{sub}</small>
      </span>
    </>
  );
  return (
    <Sheet title={t('share.linkTitle')}>
      <div className="link-line">
        <TextInput
          readOnly
          dir="ltr"
          aria-label={t('share.linkTitle')}
          value={withoutScheme(storeUrl)}
          onChange={() => undefined}
          onFocus={({ target }) => target.select()}
        />
        <CopyButton text={storeUrl} label={t('share.copyLink')} onCopied={onCopied} />
      </div>
      <div className="tiles">
        <a className="flat framed" href={whatsAppChatLink(message)} target="_blank" rel="noopener noreferrer">
          {face(<MessageCircle />, t('share.whatsapp'), t('share.whatsappSub'))}
        </a>
        <button type="button" className="flat framed" disabled={!onDownload} onClick={() => onDownload?.()}>
          {face(<Download />, t('share.download'), t('share.downloadSub'))}
        </button>
        <button type="button" className="flat framed" disabled={!onPrint} onClick={() => onPrint?.()}>
          {face(<Printer />, t('share.print'), t('share.printSub'))}
        </button>
        {'share' in navigator && (
          <button type="button" className="flat framed" onClick={() => void shareElsewhere()}>
            {face(<Share2 />, t('share.moreApps'), t('share.moreAppsSub'))}
          </button>
        )}
      </div>
    </Sheet>
  );
}
