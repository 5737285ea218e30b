import { CircleAlert, Inbox } from 'lucide-react';
import type { ReactNode } from 'react';
import { EmptyState } from '../../../../kit/empty/EmptyState.tsx';
import { Placeholder, times, Words } from '../../../../kit/skeletons/Placeholder.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import type { Loaded } from '../dashboardDesk.ts';
import { AfterAWhile } from './AfterAWhile.tsx';

export interface CardBodyProps<Data> {
  readonly loaded: Loaded<Data>;
  /** How many lines the card has when it is full: below it nothing moves while it loads. */
  readonly lines: number;
  readonly isEmpty: (data: Data) => boolean;
  readonly empty: string;
  readonly children: (data: Data) => ReactNode;
}

/** A card always says how it is, in one line when there is nothing to show: what was not read is not empty. */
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
