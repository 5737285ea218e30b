import { ChartColumn, Lock, Users, Zap } from 'lucide-react';
import type { ReactNode } from 'react';
import { useShop } from '../../base/ShopProvider.tsx';
import { classNames } from '../../kit/base/classNames.ts';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import './entry.css';

export interface EntryPageProps {
  readonly wide?: boolean;
  readonly children: ReactNode;
}

/** The page for users who are not signed in: what the program offers on one side, the form on the other. */
export function EntryPage({ wide = false, children }: EntryPageProps) {
  const { t } = useLanguage();
  const { build, clock } = useShop();
  const { rating, reviews, shops } = build;
  return (
    <main className="enter">
      <aside>
        <div className="logo">
          <span className="tilemark">ZM</span>
          <b>Zelmar POS</b>
        </div>
        <div>
          <h1>
            {t('auth.headline1')} <em>{t('auth.headlineEmphasis')}</em> {t('auth.headline2')}
          </h1>
          <p>{t('auth.brandSubtext')}</p>
          <ul>
            <li>
              <Zap />
              {t('auth.feat1')}
            </li>
            <li>
              <ChartColumn />
              {t('auth.feat2')}
            </li>
            <li>
              <Users />
              {t('auth.feat3')}
            </li>
            <li>
              <Lock />
              {t('auth.feat4')}
            </li>
          </ul>
        </div>
        <div className="trust">
          {rating !== '' && reviews !== '' && shops !== '' && (
            <p>
              <span className="stars" aria-hidden="true">
                ★★★★★
              </span>{' '}
              {t('auth.trustRating', { rating, reviews })}
              <br />
              {t('auth.trustedBy')} <b>{shops}</b> {t('auth.trustStores')}
            </p>
          )}
        </div>
        <small>
          © {new Date(clock.now()).getFullYear()} {t('auth.copyright')}
        </small>
      </aside>
      <section>
        <div className={classNames('asks', wide && 'wide')}>{children}</div>
      </section>
    </main>
  );
}
