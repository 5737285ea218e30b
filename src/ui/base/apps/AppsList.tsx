import { Check, Copy, Download, ExternalLink, Globe, Monitor, Play, Smartphone } from 'lucide-react';
import { type ReactNode, useEffect, useState } from 'react';
import { Button } from '../../kit/buttons/Button.tsx';
import { QrCode } from '../../kit/codes/QrCode.tsx';
import { Badge } from '../../kit/says/Badge.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { useShop } from '../ShopProvider.tsx';
import { type AppEdition, appsOf } from './otherApps.ts';
import './apps.css';

const ICONS = { android: <Smartphone />, windows: <Monitor />, web: <Globe /> };
const CODE_PX = { dialog: 96, pane: 84 };
const CODE_LOOK = { fg: '#0f1d26', bg: '#ffffff', dots: 'square', corners: 'square', logo: false } as const;
const COPIED_MS = 2000;

export interface AppsListProps {
  readonly variant?: keyof typeof CODE_PX;
}

/** Lists the other devices on which the shop can be opened. */
export function AppsList({ variant = 'dialog' }: AppsListProps) {
  const { t } = useLanguage();
  const { build, bridge } = useShop();
  const words = {
    android: { title: t('apps.android'), note: t('apps.androidSub') },
    windows: { title: t('apps.windows'), note: t('apps.windowsSub') },
    web: { title: t('apps.web'), note: t('apps.webSub') },
  };
  const waysTo: Record<AppEdition['id'], (url: string) => ReactNode> = {
    android: (url) => (
      <>
        <OutsideLink url={url} icon={<Play />} text={t('apps.getOnPlay')} />
        <span title={t('apps.androidSub')}>
          <QrCode text={url} look={CODE_LOOK} label={t('apps.androidSub')} size={CODE_PX[variant]} />
        </span>
      </>
    ),
    windows: (url) => <OutsideLink url={url} icon={<Download />} text={t('apps.downloadWindows')} />,
    web: (url) => (
      <>
        <CopyLink url={url} />
        <OutsideLink url={url} icon={<ExternalLink />} text={t('apps.openWeb')} />
      </>
    ),
  };
  return (
    <ul className="apps">
      {appsOf(build, bridge() !== null).map(({ id, url, isThisDevice }) => (
        <li key={id}>
          {ICONS[id]}
          <div className="grow">
            <b>{words[id].title}</b> {isThisDevice && <Badge kind="success">{t('apps.thisDevice')}</Badge>}
            <p>
              {words[id].note}
              {id === 'web' && (
                <>
                  {' · '}
                  <bdi dir="ltr">{url.replace(/^https:\/\/|\/$/g, '')}</bdi>
                </>
              )}
            </p>
            {url && <div className="ways">{waysTo[id](url)}</div>}
          </div>
        </li>
      ))}
    </ul>
  );
}

function OutsideLink({ url, icon, text }: { readonly url: string; readonly icon: ReactNode; readonly text: string }) {
  return (
    <a className="flat framed form" href={url} target="_blank" rel="noopener noreferrer">
      {icon}
      {text}
    </a>
  );
}

function CopyLink({ url }: { readonly url: string }) {
  const { t } = useLanguage();
  const { log } = useShop();
  const [copiedAt, setCopiedAt] = useState<number | null>(null); // null once the note "copied" has been shown long enough
  useEffect(() => {
    if (copiedAt === null) return;
    const timer = setTimeout(() => setCopiedAt(null), COPIED_MS);
    return () => clearTimeout(timer);
  }, [copiedAt]);
  const copy = () =>
    navigator.clipboard.writeText(url).then(
      () => setCopiedAt(Date.now()),
      (error: unknown) => log('apps.notCopied', { error: String(error) }),
    );
  return (
    <Button kind="outline" size="form" onClick={copy}>
      {copiedAt === null ? <Copy /> : <Check />}
      {t(copiedAt === null ? 'apps.copyLink' : 'apps.linkCopied')}
    </Button>
  );
}
