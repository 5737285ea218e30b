import { useEffect, useState } from 'react';
import { KitRoot } from '../kit/base/KitRoot.tsx';
import { FramePage } from './frames/FramePage.tsx';
import { isFrameName } from './frames/frameNames.ts';
import { StandInLock } from './StandInLock.tsx';
import { LANGUAGES, type Language, textsFor } from './samples.ts';
import { SECTIONS } from './sections.tsx';

export interface GalleryProps {
  readonly language: Language;
  readonly long: boolean;
  /** One section alone; null shows all. */
  readonly section: string | null;
}

const BUSY_WORDS = {
  en: ['Processing...', 'Loading...', 'Saving...'],
  hi: ['प्रोसेस हो रहा है...', 'लोड हो रहा है...', 'सहेजा जा रहा है...'],
  ar: ['جارٍ المعالجة...', 'جارٍ التحميل...', 'جارٍ الحفظ...'],
} as const;

const CHOICE_WORDS = {
  en: { select: 'Select...', none: 'None', typeToSearch: 'Type to search...', noResults: 'No results found' },
  hi: { select: 'चुनें...', none: 'कोई नहीं', typeToSearch: 'खोजने के लिए लिखें...', noResults: 'कुछ नहीं मिला' },
  ar: { select: 'اختر...', none: 'لا شيء', typeToSearch: 'اكتب للبحث...', noResults: 'لا توجد نتائج' },
} as const;

const FRAME = 'frame-'; // a name with this prefix shows a page frame that fills the window
const LOCK_DELAY_MS = 3_000; // time to open something that the lock then covers

export function Gallery({ language, long, section }: GalleryProps) {
  const [locked, setLocked] = useState(false);
  useEffect(() => {
    const lock = () => setLocked(true);
    window.addEventListener('lock', lock); // tests send this event to lock while something is open
    return () => window.removeEventListener('lock', lock);
  }, []);

  const texts = textsFor(language, long);
  const address = (change: Readonly<Record<string, string>>) => {
    const now = { lang: language, ...(long && { long: '1' }), ...(section && { section }), ...change };
    return `?${new URLSearchParams(Object.entries(now).filter(([, value]) => value !== ''))}`;
  };
  const frame = section?.startsWith(FRAME) ? section.slice(FRAME.length) : '';
  const shown = Object.entries(SECTIONS).filter(([name]) => section === null || name === section);

  return (
    <KitRoot
      busyWords={BUSY_WORDS[language]}
      choiceWords={CHOICE_WORDS[language]}
      digitGroups="lakhs"
      amountStyle={{ decimals: 2, point: '.' }}
      direction={language === 'ar' ? 'rtl' : 'ltr'}
      locked={locked}
      lock={<StandInLock onUnlock={() => setLocked(false)} />}
    >
      {isFrameName(frame) ? (
        <FramePage first={frame} texts={texts} />
      ) : (
        <>
          <nav className="gallery-bar" dir="ltr" lang="en" aria-label="Gallery">
            <h1>The kit</h1>
            <a href={address({ section: '' })}>All</a>
            {Object.entries(SECTIONS).map(([name, { title }]) => (
              <a key={name} href={address({ section: name })} aria-current={name === section || undefined}>
                {title}
              </a>
            ))}
            <span className="grow" />
            {Object.entries(LANGUAGES).map(([code, name]) => (
              <a key={code} lang={code} href={address({ lang: code })} aria-current={code === language || undefined}>
                {name}
              </a>
            ))}
            <a href={address({ long: long ? '' : '1' })} aria-current={long || undefined}>
              Longer texts
            </a>
            <button type="button" onClick={() => setTimeout(() => setLocked(true), LOCK_DELAY_MS)}>
              Lock in 3 s
            </button>
          </nav>
          <main className="gallery">
            {shown.map(([name, { title, rule, Content }]) => (
              <section key={name} id={name} aria-label={title}>
                <header dir="ltr" lang="en">
                  <h2>{title}</h2>
                  <p>{rule}</p>
                </header>
                <div className="examples">
                  <Content language={language} texts={texts} />
                </div>
              </section>
            ))}
          </main>
        </>
      )}
    </KitRoot>
  );
}
