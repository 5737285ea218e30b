// The sample shop around the bill: the program's own `Shop` object, without a server.

import { type ReactNode, useEffect, useState } from 'react';
import type { Log } from '../../../contracts/log.ts';
import { openShop } from '../../base/browser/openShop.ts';
import { readBuildSettings } from '../../base/buildSettings.ts';
import { ShopProvider, useMoney } from '../../base/ShopProvider.tsx';
import { createSyncStatusStore } from '../../base/status/syncStatusStore.ts';
import { KitRoot } from '../../kit/base/KitRoot.tsx';
import { LanguageProvider, useLanguage } from '../../locales/LanguageProvider.tsx';
import { createLanguage } from '../../locales/language.ts';
import { createLoaders } from '../../locales/loaders.ts';
import { createTaxWord } from '../../locales/taxWording.ts';
import { createTranslations } from '../../locales/translate.ts';
import { CartProvider, useCart } from '../../shop/billing/cart/CartProvider.tsx';
import { StandInLock } from '../StandInLock.tsx';
import { BillPage } from './BillPage.tsx';
import { BANANAS, BREAD, BUTTER, COFFEE, LONG, MILK, MODIFIERS } from './goods.ts';

const log: Log = (event, data) => console.log(event, data ?? '');

export function openSample(asked: URLSearchParams) {
  const settings = { 'GENERAL.CURRENCYSYMBOL': asked.get('currency') ?? '₹', 'GENERAL.ROUNDOFF': '1' };
  localStorage.setItem('businessSettings', JSON.stringify(settings));
  const taxWord = createTaxWord();
  const translations = createTranslations({ loaders: createLoaders(), taxMode: taxWord.getTaxMode });
  const language = createLanguage({ translations, storage: { getItem: () => asked.get('lang'), setItem: () => {} } });
  const status = createSyncStatusStore(window);
  const build = readBuildSettings('', {});
  return { language, shop: openShop(window, { status, language: language.view, taxWord, build, log }) };
}

export function BillShop({ asked }: { readonly asked: URLSearchParams }) {
  const [{ language, shop }] = useState(() => openSample(asked));
  return (
    <LanguageProvider language={language}>
      <ShopProvider shop={shop}>
        <CartProvider draftTag="" backupTag="">
          <Kit>
            <Filled lines={Number(asked.get('lines') ?? 0)}>
              <BillPage hasRights={asked.get('rights') !== 'none'} density={asked.get('density')} />
            </Filled>
          </Kit>
        </CartProvider>
      </ShopProvider>
    </LanguageProvider>
  );
}

function Kit({ children }: { readonly children: ReactNode }) {
  const { dir } = useLanguage();
  const money = useMoney();
  const [locked, setLocked] = useState(false);
  useEffect(() => {
    const lock = () => setLocked(true);
    window.addEventListener('lock', lock);
    return () => window.removeEventListener('lock', lock);
  }, []);
  return (
    <KitRoot
      direction={dir}
      busyWords={['…', '…', '…']}
      choiceWords={{ select: '…', none: '—', typeToSearch: '…', noResults: '—' }}
      digitGroups={money.digitGroups()}
      amountStyle={{ decimals: money.getMoneyDecimals(), point: '.' }}
      locked={locked}
      lock={<StandInLock onUnlock={() => setLocked(false)} />}
    >
      {children}
    </KitRoot>
  );
}

/** Fills the bill with one line of every kind, or with as many as requested. */
function Filled({ lines, children }: { readonly lines: number; readonly children: ReactNode }) {
  const { addProduct, addOrderLine } = useCart();
  useEffect(() => {
    const [oat] = MODIFIERS[0]!.items;
    if (lines > 0) {
      for (let at = 0; at < lines; at++) addOrderLine({ ...BUTTER, serverId: 100 + at, title: `Salted butter ${at + 1}` }, 1);
      return;
    }
    addProduct(COFFEE, [{ uuid: oat!.id, name: oat!.name, price: oat!.price }]);
    addOrderLine(MILK, 2);
    addProduct(BANANAS, [], 1.25);
    addProduct(BREAD);
    addOrderLine(BUTTER, 2);
    addProduct(LONG);
  }, [lines, addProduct, addOrderLine]);
  return children;
}
