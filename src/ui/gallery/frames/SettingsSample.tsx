import {
  ClipboardList,
  CreditCard,
  Globe,
  HelpCircle,
  Info,
  KeyRound,
  Monitor,
  MonitorSmartphone,
  Percent,
  Printer,
  RefreshCw,
  Settings,
  Share2,
  ShoppingBag,
  User,
} from 'lucide-react';
import { useState } from 'react';
import { LanguageDialog } from '../../base/language/LanguageDialog.tsx';
import { SettingsFrame } from '../../frame/office/SettingsFrame.tsx';
import { Sheet } from '../../frame/pages/Sheet.tsx';
import { SettingsRow } from '../../kit/choices/SettingsRow.tsx';
import { ToggleSwitch } from '../../kit/choices/ToggleSwitch.tsx';
import { LANGUAGES_OF_THE_TILL } from './languages.ts';
import type { SampleProps } from './sample.tsx';

export function SettingsSample({ t, office }: SampleProps) {
  const [screen, setScreen] = useState('receipt');
  const [tab, setTab] = useState('personal');
  const [on, setOn] = useState(true);
  const [choosing, setChoosing] = useState(false);
  const [language, setLanguage] = useState('en');
  const entry = (id: string, text: string, icon: React.ReactElement) => ({ id, text, icon, onOpen: () => setScreen(id) });
  const groups = [
    [
      entry('profile', t.profile, <ShoppingBag />),
      entry('general', t.general, <Settings />),
      entry('receipt', t.receiptSettings, <ClipboardList />),
      entry('layout', t.layout, <Monitor />),
    ],
    [entry('payments', t.paymentTypes, <CreditCard />), entry('taxes', t.taxes, <Percent />)],
    [entry('printers', t.printers, <Printer />)],
    [entry('employees', t.employees, <User />)],
    [
      entry('account', t.account, <KeyRound />),
      {
        ...entry('language', t.language, <Globe />),
        value: LANGUAGES_OF_THE_TILL.find(({ code }) => code === language)?.nativeName ?? '',
        onOpen: () => setChoosing(true),
      },
      entry('help', t.help, <HelpCircle />),
      entry('devices', t.devices, <MonitorSmartphone />),
      entry('share', t.share, <Share2 />),
    ],
    [entry('problems', t.problems, <RefreshCw />), entry('about', t.about, <Info />)],
  ];
  const account = {
    label: t.account,
    current: tab,
    onChange: setTab,
    tabs: [
      { id: 'personal', text: t.personal },
      { id: 'password', text: t.password },
      { id: 'shops', text: t.myShops },
    ],
  };
  const preview = (
    <>
      <Sheet title={t.preview}>
        <p className="muted">Green Mill Grocery & Café</p>
      </Sheet>
      <p className="lead">{t.previewNote}</p>
    </>
  );
  return (
    <SettingsFrame
      {...office}
      title={groups.flat().find(({ id }) => id === screen)?.text ?? t.settings}
      menu={{ label: t.settings, groups, current: screen, version: t.version }}
      home={{ text: t.settings, onOpen: () => setScreen('receipt') }}
      tabs={screen === 'account' ? account : undefined}
      readOnly={screen === 'layout' ? t.viewOnly : undefined}
      preview={screen === 'receipt' && preview}
    >
      <p className="lead">{t.savesAtOnce}</p>
      <Sheet title={t.details} flush>
        <SettingsRow label={t.name} helpText={t.showName}>
          <ToggleSwitch checked={on} onChange={setOn} />
        </SettingsRow>
        <SettingsRow label={t.phone} helpText={t.showPhone}>
          <ToggleSwitch checked onChange={() => {}} />
        </SettingsRow>
        <SettingsRow label={t.address} helpText={t.showAddress}>
          <ToggleSwitch checked={false} onChange={() => {}} />
        </SettingsRow>
      </Sheet>
      <LanguageDialog
        open={choosing}
        onClose={() => setChoosing(false)}
        title={t.chooseLanguage}
        languages={LANGUAGES_OF_THE_TILL}
        current={language}
        onChoose={setLanguage}
      />
    </SettingsFrame>
  );
}
