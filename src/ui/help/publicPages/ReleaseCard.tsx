import { useDates } from '../../base/ShopProvider.tsx';
import { Badge } from '../../kit/says/Badge.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import type { Release, ReleasePlatform } from '../../updates/releaseNotes.ts';

export interface ReleaseCardProps {
  readonly release: Release;
  readonly isNewest: boolean;
}

const SIGNS = { new: '+', improved: '↑', fixed: '✓' } as const;

export function ReleaseCard({ release: { title, date, platforms, groups }, isNewest }: ReleaseCardProps) {
  const { t } = useLanguage();
  const { formatDate } = useDates();
  const chips = (named: readonly ReleasePlatform[]) =>
    named.map((platform) => (
      <Badge key={platform} kind="muted">
        {t(`releaseNotes.${platform}`)}
      </Badge>
    ));
  return (
    <article className="sheet">
      <header>
        <h2>
          <bdi>{title}</bdi>
        </h2>
        {isNewest && <Badge kind="success">{t('releaseNotes.latest')}</Badge>}
      </header>
      <div className="in">
        <p className="chips muted">
          {formatDate(date)} {chips(platforms)}
        </p>
        {groups.map(({ key, items }) => (
          <section key={key}>
            <h3>
              {SIGNS[key]} {t(`releaseNotes.${key}`)}
            </h3>
            <ul>
              {items.map((item) => (
                <li key={item.text}>
                  <bdi>{item.text}</bdi> {item.platforms.length < platforms.length && chips(item.platforms)}{' '}
                  {item.coming && <Badge kind="info">{t('releaseNotes.coming')}</Badge>}
                </li>
              ))}
            </ul>
          </section>
        ))}
      </div>
    </article>
  );
}
