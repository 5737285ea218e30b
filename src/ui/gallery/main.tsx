// Every part of the kit in its states, for those who build screens. The address says what is shown: ?lang=ar&section=buttons&long=1. The bill and
// the menu on a television have pages of their own, ?section=bill and ?section=tv.

import '../kit/kit.css';
import './gallery.css';
import { createRoot } from 'react-dom/client';
import { BillShop } from './bill/BillShop.tsx';
import { Gallery } from './Gallery.tsx';
import { isLanguage } from './samples.ts';
import { TvPage } from './TvPage.tsx';

const asked = new URLSearchParams(location.search);
const lang = asked.get('lang') ?? '';
const language = isLanguage(lang) ? lang : 'en';

document.documentElement.lang = language;
document.documentElement.dir = language === 'ar' ? 'rtl' : 'ltr';
const section = asked.get('section');
const PAGES = { bill: BillShop, tv: TvPage };
const Page = section === 'bill' || section === 'tv' ? PAGES[section] : null;
createRoot(document.getElementById('page')!).render(
  Page ? <Page asked={asked} /> : <Gallery language={language} long={asked.has('long')} section={section} />,
);
