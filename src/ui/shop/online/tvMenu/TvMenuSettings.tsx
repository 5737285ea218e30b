import { ExternalLink, QrCode } from 'lucide-react';
import { type CSSProperties, useSyncExternalStore } from 'react';
import { TV_DESIGNS } from '../../../../rules/shop/online/store/tvRecord.ts';
import { useOutcomeToast } from '../../../base/outcome/useOutcomeToast.tsx';
import { useShop } from '../../../base/ShopProvider.tsx';
import type { OnNavigate } from '../../../base/screenData.ts';
import { ScreenId } from '../../../base/screenId.ts';
import { useDesk } from '../../../base/useDesk.tsx';
import { useSaid } from '../../../base/useSaid.tsx';
import { Sheet } from '../../../frame/pages/Sheet.tsx';
import { SettingsLayout } from '../../../frame/SettingsLayout.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { PictureChoice } from '../../../kit/choices/PictureChoice.tsx';
import { ErrorAlert } from '../../../kit/says/ErrorAlert.tsx';
import { SettingsSkeleton } from '../../../kit/skeletons/SettingsSkeleton.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { withoutSign } from '../../../locales/withoutSign.ts';
import { useAuth } from '../../../session/auth/AuthProvider.tsx';
import { DraftActions } from '../storeLook/DraftActions.tsx';
import { hasChanged } from '../storeLook/draft.ts';
import { DesignPictogram } from './DesignPictogram.tsx';
import { LinkCard } from './LinkCard.tsx';
import { LookCard } from './LookCard.tsx';
import { ProductsCard } from './ProductsCard.tsx';
import { ShownCard } from './ShownCard.tsx';
import { tvAccentColours } from './slides/accentColours.ts';
import { TvPreview } from './TvPreview.tsx';
import { createTvMenuDesk } from './tvMenuDesk.ts';
import './tvMenu.css';

export interface TvMenuSettingsProps {
  readonly onNavigate: OnNavigate;
  readonly onLogout: () => void;
}

/** "TV menu": the store's products on a television in the shop. */
export default function TvMenuSettings({ onNavigate, onLogout }: TvMenuSettingsProps) {
  const { t } = useLanguage();
  const say = useSaid();
  const { hasPermission } = useAuth();
  const mayEdit = hasPermission('ACCESS_BUSINESS_EDIT');
  const shop = useShop();
  const [desk, { store, problem }] = useDesk(() => createTvMenuDesk(shop));
  const { draft } = desk;
  const look = useSyncExternalStore(draft.subscribe, draft.view);
  useOutcomeToast(draft);
  const { edited: tv } = look;
  const card = { tv, onEdit: draft.edit };
  const tvUrl = store?.links.storeUrl ? store.links.tvUrl : '';
  const themeColor = store?.model.ordering.themeColor ?? '';
  const accent: CSSProperties & Record<'--accent', string> = { '--accent': tvAccentColours(tv, themeColor)['--accent'] };

  return (
    <SettingsLayout
      activeScreen={ScreenId.SETTINGS_TV_MENU}
      title={t('tvMenu.title')}
      onNavigate={onNavigate}
      onLogout={onLogout}
      readOnly={!mayEdit}
      actions={mayEdit && store?.available && <DraftActions draft={draft} look={look} group="tvMenu" />}
      notice={!mayEdit && <p className="hint">{t('tvMenu.readOnly')}</p>}
      preview={store && <TvPreview store={store} tv={tv} isUnsaved={hasChanged(look)} />}
    >
      <div className="tv-menu" style={accent}>
        {problem && <ErrorAlert onClose={desk.closeProblem}>{say(problem)}</ErrorAlert>}
        {!store && !problem && <SettingsSkeleton sections={2} togglesPerSection={3} />}
        {store && (
          <>
            <p className="lead">{t('tvMenu.intro')}</p>
            <div className="ways">
              <Button kind="outline" size="form" onClick={() => onNavigate(ScreenId.SETTINGS_SHARE)}>
                <QrCode />
                {t('settings.menuShare')}
              </Button>
              {tvUrl && (
                <a className="flat framed form" href={tvUrl} target="_blank" rel="noopener noreferrer">
                  <ExternalLink />
                  {withoutSign(t('tvMenu.openTvLink'))}
                </a>
              )}
            </div>
            {!store.available && <ErrorAlert kind="warning">{t('tvMenu.notAvailable')}</ErrorAlert>}
            {store.slug === '' && <ErrorAlert kind="warning">{t('tvMenu.noSlug')}</ErrorAlert>}
            {store.slug !== '' && !store.isLive && <ErrorAlert kind="info">{t('tvMenu.notLive')}</ErrorAlert>}
            <fieldset className="cards" disabled={!store.available}>
              {tvUrl && <LinkCard tvUrl={tvUrl} onCopied={() => draft.tell(true, 'tvMenu.copied')} />}
              <Sheet title={t('tvMenu.design')}>
                <PictureChoice
                  label={t('tvMenu.design')}
                  value={String(tv.design)}
                  onChange={(chosen) => draft.edit({ design: TV_DESIGNS.find((one) => String(one) === chosen) ?? tv.design })}
                  options={TV_DESIGNS.map((design) => ({
                    value: String(design),
                    text: `${design} · ${t(`tvMenu.design${design}`)}`,
                    help: t(`tvMenu.design${design}Sub`),
                    picture: <DesignPictogram design={design} />,
                  }))}
                />
              </Sheet>
              <LookCard {...card} themeColor={themeColor} />
              <ShownCard {...card} />
              <ProductsCard {...card} categories={store.model.categories} />
            </fieldset>
          </>
        )}
      </div>
    </SettingsLayout>
  );
}
