// The settings menu as this user sees it, and the dialogs that open from it.

import {
  CirclePlus,
  CircleQuestionMark,
  ClipboardList,
  CreditCard,
  FileText,
  Globe,
  KeyRound,
  Monitor,
  MonitorSmartphone,
  Percent,
  Settings,
  Share2,
  Shield,
  ShieldCheck,
  ShoppingBag,
  Tag,
  User,
  Users,
  Utensils,
} from 'lucide-react';
import { type ReactElement, type ReactNode, useState } from 'react';
import { shareApp } from '../base/apps/browser/shareApp.ts';
import { LanguageDialog } from '../base/language/LanguageDialog.tsx';
import { useShop } from '../base/ShopProvider.tsx';
import type { OnNavigate } from '../base/screenData.ts';
import { versionLabel } from '../base/versionLabel.ts';
import { useLanguage } from '../locales/LanguageProvider.tsx';
import { LANGUAGES } from '../locales/languages.ts';
import { useAuth } from '../session/auth/AuthProvider.tsx';
import { useDesktopCard } from '../updates/useDesktopCard.tsx';
import type { SettingsListProps } from './office/SettingsList.tsx';
import { filterSettingsMenu, findSettingsEntry, type SettingsIconName, type SettingsMenuEntry } from './settingsEntries.ts';

const SETTINGS_MENU_ICONS: Readonly<Record<SettingsIconName, ReactElement>> = {
  store: <ShoppingBag />,
  settings: <Settings />,
  receipt: <ClipboardList />,
  display: <Monitor />,
  table: <Utensils />,
  payment: <CreditCard />,
  tax: <Percent />,
  charges: <CirclePlus />,
  loyalty: <Tag />,
  printer: <FileText />,
  employees: <User />,
  roles: <Shield />,
  audit: <ShieldCheck />,
  account: <KeyRound />,
  language: <Globe />,
  whatsapp: <Users />,
  help: <CircleQuestionMark />,
  devices: <MonitorSmartphone />,
  share: <Share2 />,
};

export interface SettingsMenuUse {
  readonly activeScreen: string;
  readonly onNavigate: OnNavigate;
}

export function useSettingsMenu({ activeScreen, onNavigate }: SettingsMenuUse): {
  readonly menu: Omit<SettingsListProps, 'variant'>;
  readonly dialogs: ReactNode;
} {
  const { t, lang, setLang } = useLanguage();
  const { settings, build, log } = useShop();
  const { hasPermission } = useAuth();
  const [isChoosing, setIsChoosing] = useState(false);
  const desktop = useDesktopCard();
  const entries = filterSettingsMenu({
    hasPermission,
    tablesOn: settings.isRestaurantBusiness(),
    diningOn: settings.isDiningOptionEnabled(),
    languageCount: LANGUAGES.length,
  });
  const languages = LANGUAGES.map(({ native, ...language }) => ({ ...language, nativeName: native }));

  const open = ({ opens }: SettingsMenuEntry) => {
    if ('screen' in opens) onNavigate(opens.screen);
    else if (opens.action === 'language') setIsChoosing(true);
    else void shareApp(build, settings.getCountryPhoneCode(), log);
  };
  const rows = entries.map((group) =>
    group.map((entry) => ({
      id: entry.key,
      text: t(`sidebar.settingsMenu.${entry.key}`),
      icon: SETTINGS_MENU_ICONS[entry.icon],
      onOpen: () => open(entry),
      ...(entry.key === 'language' && { value: languages.find(({ code }) => code === lang)?.nativeName ?? '' }),
    })),
  );
  return {
    menu: {
      label: t('sidebar.sectionSettings'),
      groups: [...rows, desktop.rows],
      current: findSettingsEntry(entries, activeScreen)?.key ?? null,
      version: versionLabel(lang, build.version),
    },
    dialogs: (
      <>
        <LanguageDialog
          open={isChoosing}
          onClose={() => setIsChoosing(false)}
          title={t('settingsHome.chooseLanguage')}
          languages={languages}
          current={lang}
          onChoose={setLang}
        />
        {desktop.dialog}
      </>
    ),
  };
}
