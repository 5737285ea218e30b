import { useState } from 'react';
import { LanguageDialog } from '../base/language/LanguageDialog.tsx';
import { LanguageSelect } from '../base/language/LanguageSelect.tsx';
import { Button } from '../kit/buttons/Button.tsx';
import { BusinessSwitcher } from '../session/BusinessSwitcher.tsx';
import { Example } from './Example.tsx';
import { SHOPS } from './frames/FramePage.tsx';
import { FRAME_NAMES } from './frames/frameNames.ts';
import { LANGUAGES_OF_THE_TILL } from './frames/languages.ts';
import type { SectionProps } from './samples.ts';
import { framesTexts } from './texts/framesTexts.ts';

const BRANCHES = ['Green Mill Hill Road', 'Green Mill Koramangala', 'Green Mill Airport'];
const MANY = [...SHOPS, ...BRANCHES.map((name) => ({ id: name, name }))];

export function FramesSection({ language, texts }: SectionProps) {
  const t = texts(framesTexts);
  const [spoken, setSpoken] = useState<string>(language);
  const [choosing, setChoosing] = useState(false);
  const [shop, setShop] = useState('Weekend market stall');
  const switcher = {
    name: shop,
    current: shop,
    onSwitch: setShop,
    searchFrom: 7,
    title: t.switchShop,
    searchPlaceholder: t.searchShop,
    nothingFound: t.noShop,
    all: { text: t.myShops, onOpen: () => {} },
  };
  const frameAddress = (name: string) => `?${new URLSearchParams({ section: `frame-${name}`, lang: language })}`;
  return (
    <>
      <Example name="OfficeFrame" kind="SideMenu, SettingsFrame, SettingsList and all frames, each as large as the window">
        <nav className="states" aria-label="Frames" dir="ltr" lang="en">
          {Object.entries(FRAME_NAMES).map(([frame, name]) => (
            <a key={frame} className="link" href={frameAddress(frame)}>
              {name}
            </a>
          ))}
        </nav>
      </Example>
      <Example name="LanguageSelect" width={232}>
        <LanguageSelect label={t.language} languages={LANGUAGES_OF_THE_TILL} current={spoken} onChange={setSpoken} />
      </Example>
      <Example name="LanguageDialog">
        <Button kind="outline" aria-haspopup="dialog" onClick={() => setChoosing(true)}>
          {t.language}
        </Button>
        <LanguageDialog
          open={choosing}
          onClose={() => setChoosing(false)}
          title={t.chooseLanguage}
          languages={LANGUAGES_OF_THE_TILL}
          current={spoken}
          onChoose={setSpoken}
        />
      </Example>
      <Example name="BusinessSwitcher" width={300}>
        <BusinessSwitcher {...switcher} businesses={SHOPS} />
      </Example>
      <Example name="BusinessSwitcher" kind="seven and more" width={300}>
        <BusinessSwitcher {...switcher} businesses={MANY} />
      </Example>
      <Example name="BusinessSwitcher" kind="one" width={300}>
        <BusinessSwitcher {...switcher} businesses={[]} />
      </Example>
    </>
  );
}
