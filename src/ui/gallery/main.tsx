// Every part of the kit in its states, for those who build screens. The address says what is shown: ?lang=ar&section=keys&long=1.

import '../kit/kit.css';
import './gallery.css';
import { createRoot } from 'react-dom/client';
import { Gallery } from './Gallery.tsx';
import { isLanguage } from './samples.ts';

const asked = new URLSearchParams(location.search);
const lang = asked.get('lang') ?? '';
const language = isLanguage(lang) ? lang : 'en';

document.documentElement.lang = language;
document.documentElement.dir = language === 'ar' ? 'rtl' : 'ltr';
createRoot(document.getElementById('page')!).render(
  <Gallery language={language} long={asked.has('long')} section={asked.get('section')} />,
);
