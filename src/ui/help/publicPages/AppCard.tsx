import { Check } from 'lucide-react';
import type { ReactElement, ReactNode } from 'react';
import { classNames } from '../../kit/base/classNames.ts';

export interface AppCardProps {
  readonly icon: ReactElement;
  readonly title: string;
  readonly line: ReactNode;
  readonly chip?: ReactNode;
  readonly ticks?: readonly string[];
  /** True for the edition that suits this visitor's device. */
  readonly isMain?: boolean;
  readonly foot: ReactNode;
  readonly children?: ReactNode;
}

export function AppCard({ icon, title, line, chip, ticks = [], isMain = false, foot, children }: AppCardProps) {
  return (
    <section className={classNames('app-card', isMain && 'main')}>
      <header>
        {icon}
        <div>
          <h2>{title}</h2>
          <p>{line}</p>
        </div>
        {chip}
      </header>
      <ul>
        {ticks.map((tick) => (
          <li key={tick}>
            <Check />
            {tick}
          </li>
        ))}
      </ul>
      {children}
      <footer>{foot}</footer>
    </section>
  );
}
