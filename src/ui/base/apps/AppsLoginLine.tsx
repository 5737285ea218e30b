import { Globe, Monitor, Smartphone } from 'lucide-react';
import { Fragment } from 'react';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { useShop } from '../ShopProvider.tsx';
import { otherAppsOf } from './otherApps.ts';

const ICONS = { android: <Smartphone />, windows: <Monitor />, web: <Globe /> };

/** "Also on Android and Web browser", under the sign-in. */
export function AppsLoginLine() {
  const { t } = useLanguage();
  const { build, bridge } = useShop();
  const apps = otherAppsOf(build, bridge() !== null);
  if (apps.length === 0) return null;
  const names = { android: 'Android', windows: 'Windows', web: t('apps.web') };
  const [before, after = ''] = t('apps.alsoOnLinks').split('{links}');
  return (
    <p className="also-on">
      {before}
      {apps.map(({ id, url }, at) => (
        <Fragment key={id}>
          {at > 0 && ` ${t('apps.and')} `}
          <a className="link" href={url} target="_blank" rel="noopener noreferrer">
            {ICONS[id]}
            {names[id]}
          </a>
        </Fragment>
      ))}
      {after}
    </p>
  );
}
