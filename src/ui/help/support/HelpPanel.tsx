import { BookOpen, MessageCircle, Smartphone, Sparkles } from 'lucide-react';
import { HELP_PAGE_URL } from '../../../contracts/channels.ts';
import { useShop } from '../../base/ShopProvider.tsx';
import type { OnNavigate } from '../../base/screenData.ts';
import { ScreenId } from '../../base/screenId.ts';
import { Sheet } from '../../frame/pages/Sheet.tsx';
import { Button } from '../../kit/buttons/Button.tsx';
import { supportText } from '../../locales/features/support.ts';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { useAuth } from '../../session/auth/AuthProvider.tsx';
import { CallBackRow } from './CallBackRow.tsx';
import { HelpRow } from './HelpRow.tsx';
import { supportChatLink } from './supportChat.ts';
import { useWhatsNewBadge } from './useWhatsNewBadge.tsx';
import './support.css';

/** The ways to reach support, and links to everything that can be read. */
export function HelpPanel({ onNavigate }: { readonly onNavigate: OnNavigate }) {
  const { t } = useLanguage();
  const { build } = useShop();
  const { selectedBusiness } = useAuth();
  const hasNews = useWhatsNewBadge();
  const chat = supportChatLink(build.supportChatUrl, [selectedBusiness?.businessName ?? '', `Zelmar POS ${build.version}`]);
  return (
    <div className="help-panel">
      <p className="lead">{supportText(t, 'subtitle')}</p>
      <Sheet flush>
        {chat && (
          <HelpRow
            icon={<MessageCircle />}
            title={supportText(t, 'whatsappButton')}
            end={
              <a className="flat framed form" href={chat} target="_blank" rel="noopener noreferrer">
                {supportText(t, 'whatsappButton')}
              </a>
            }
          >
            <p>{supportText(t, 'whatsappHint')}</p>
          </HelpRow>
        )}
        <CallBackRow />
        <HelpRow
          icon={<BookOpen />}
          title={supportText(t, 'userGuide')}
          end={
            <Button kind="outline" size="form" onClick={() => window.open(HELP_PAGE_URL, '_blank', 'noopener')}>
              {supportText(t, 'userGuide')}
            </Button>
          }
        >
          <p>{supportText(t, 'userGuideText')}</p>
        </HelpRow>
        <HelpRow
          icon={<Sparkles />}
          title={
            <>
              {t('releaseNotes.title')} {hasNews && <span className="tag">{t('releaseNotes.newBadge')}</span>}
            </>
          }
          end={
            <Button kind="outline" size="form" onClick={() => onNavigate(ScreenId.RELEASE_NOTES)}>
              {t('releaseNotes.title')}
            </Button>
          }
        >
          <p>{t('releaseNotes.menuHint')}</p>
        </HelpRow>
        <HelpRow
          icon={<Smartphone />}
          title={t('downloadApps.title')}
          end={
            <Button kind="outline" size="form" onClick={() => onNavigate(ScreenId.DOWNLOAD_APPS)}>
              {t('downloadApps.title')}
            </Button>
          }
        >
          <p>{t('downloadApps.menuHint')}</p>
        </HelpRow>
      </Sheet>
    </div>
  );
}
