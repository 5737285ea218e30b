import { Clock } from 'lucide-react';
import { useDates } from '../../../../base/ShopProvider.tsx';
import { classNames } from '../../../../kit/base/classNames.ts';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { ageMark, relativeAgeText } from './heldAge.ts';

interface HeldTimeProps {
  readonly heldAt: string;
  readonly now: number;
}

export function HeldTime({ heldAt, now }: HeldTimeProps) {
  const { t } = useLanguage();
  const { formatTime } = useDates();
  return (
    <p className="when">
      <span className="num">{formatTime(heldAt)}</span>
      {` · ${relativeAgeText(t, heldAt, now)}`}
    </p>
  );
}

/** Nothing while the bill is fresh. */
export function AgeBadge({ heldAt, now }: HeldTimeProps) {
  const { t } = useLanguage();
  const mark = ageMark(heldAt, now);
  return (
    mark && (
      <span className={classNames('age', mark === 'danger' && mark)}>
        <Clock />
        {relativeAgeText(t, heldAt, now)}
      </span>
    )
  );
}
