import { useEffect } from 'react';
import { useShop } from '../../../base/ShopProvider.tsx';
import type { OnNavigate, ScreenData } from '../../../base/screenData.ts';
import { ScreenId } from '../../../base/screenId.ts';
import { useDesk } from '../../../base/useDesk.tsx';
import { AdminLayout } from '../../../frame/AdminLayout.tsx';
import { offersText } from '../../../locales/features/offers.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { useAuth } from '../../../session/auth/AuthProvider.tsx';
import { AudienceCard } from './AudienceCard.tsx';
import { openInNewTab, openLink } from './browser/openInNewTab.ts';
import { ComposerCard } from './ComposerCard.tsx';
import { createOffersDesk } from './offersDesk.ts';
import { offerTemplateTexts } from './offerTemplates.ts';
import './offers.css';

export interface WhatsAppOffersScreenProps {
  readonly onNavigate: OnNavigate;
  readonly onLogout: () => void;
  /** `customerId` and `customerName` when the offer is meant for one customer. */
  readonly screenData: ScreenData<'whatsappOffers'>;
}

const SAMPLE_NAME = 'Meera';

/** An offer is written once, and then opened in WhatsApp for many customers at once or for one after the other. */
export default function WhatsAppOffersScreen({ onNavigate, onLogout, screenData }: WhatsAppOffersScreenProps) {
  const { t, lang } = useLanguage();
  const shop = useShop();
  const { selectedBusiness } = useAuth();
  const [desk, view] = useDesk(() =>
    createOffersDesk({
      ...shop,
      getOffersAudience: shop.calls.customers.fetchOffersAudience,
      businessId: shop.businessKeys.currentBusinessId(),
      businessName: selectedBusiness?.businessName ?? '',
      customerId: screenData.customerId ?? null,
      firstTexts: offerTemplateTexts(t, 'festival'),
      openTab: (link) => openInNewTab(link) || shop.bridge() !== null, // the till program opens the link outside, and returns no window
      openLink,
      isOnline: shop.status.isOnline,
    }),
  );
  useEffect(() => desk.retell(offerTemplateTexts(t, desk.view().template)), [desk, t]);
  const { customerName = '' } = screenData;
  const messages = desk.messages(lang);
  const personal = messages.personalFor(customerName || SAMPLE_NAME);
  const given = { desk, view, personal };
  return (
    <AdminLayout
      currentScreen={ScreenId.WHATSAPP_OFFERS}
      title={offersText(t, 'title')}
      onNavigate={onNavigate}
      onLogout={onLogout}
    >
      <div className="offers">
        <ComposerCard {...given} messages={messages} />
        <AudienceCard {...given} customerName={customerName} onAddCustomer={() => onNavigate(ScreenId.CUSTOMER_LIST)} />
      </div>
    </AdminLayout>
  );
}
