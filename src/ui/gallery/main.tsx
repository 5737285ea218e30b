// Every part of the kit in its states, for those who build screens. The address says what is shown: ?lang=ar&section=keys&long=1. The bill has
// a page of its own, ?section=bill.

import '../kit/kit.css';
import './gallery.css';
import { createRoot } from 'react-dom/client';
import { BillShop } from './bill/BillShop.tsx';
import { Gallery } from './Gallery.tsx';
import { isLanguage } from './samples.ts';

const asked = new URLSearchParams(location.search);
const lang = asked.get('lang') ?? '';
const language = isLanguage(lang) ? lang : 'en';

document.documentElement.lang = language;
document.documentElement.dir = language === 'ar' ? 'rtl' : 'ltr';
const section = asked.get('section');
createRoot(document.getElementById('page')!).render(
  section === 'bill' ? <BillShop asked={asked} /> : <Gallery language={language} long={asked.has('long')} section={section} />,
);
