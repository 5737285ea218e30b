import { CircleAlert, Inbox } from 'lucide-react';
import type { ReactNode } from 'react';
import { EmptyState } from '../../../../kit/empty/EmptyState.tsx';
import { Placeholder, times, Words } from '../../../../kit/skeletons/Placeholder.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import type { Loaded } from '../dashboardDesk.ts';
import { AfterAWhile } from './AfterAWhile.tsx';

export interface CardBodyProps<Data> {
  readonly loaded: Loaded<Data>;
  /** The number of lines of a full card. The card is as high while it loads, so that nothing below it moves. */
  readonly lines: number;
  readonly isEmpty: (data: Data) => boolean;
  readonly empty: string;
  readonly children: (data: Data) => ReactNode;
}

/** A card always says in one line when it has nothing to show, and whether that is because loading failed. */
export function CardBody<Data>({ loaded, lines, isEmpty, empty, children }: CardBodyProps<Data>) {
  const { t } = useLanguage();
  if (loaded.state === 'loading') return <GreyLines lines={lines} />;
  if (loaded.state === 'failed') return <EmptyState compact size={24} icon={<CircleAlert />} title={t('dashboard.loadFailed')} />;
  if (isEmpty(loaded.data)) return <EmptyState compact size={24} icon={<Inbox />} title={empty} />;
  return children(loaded.data);
}

const GreyLines = ({ lines }: { readonly lines: number }) => (
  <AfterAWhile>
    <Placeholder className="grey-lines">
      {times(lines, (at) => (
        <div key={at}>
          <Words from={30} to={60} />
        </div>
      ))}
    </Placeholder>
  </AfterAWhile>
);
