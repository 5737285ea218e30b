import { Tabs as Base } from '@base-ui/react/tabs';
import { classNames } from '../../kit/base/classNames.ts';
import { Count } from '../../kit/says/Count.tsx';

export interface Tab {
  readonly id: string;
  readonly text: string;
  readonly count?: number;
  /** What is counted waits for somebody. */
  readonly urgent?: boolean;
  /** There is nothing to see yet. */
  readonly disabled?: boolean;
}

export interface TabsProps {
  readonly label: string;
  readonly tabs: readonly Tab[];
  readonly current: string;
  readonly onChange: (id: string) => void;
  /** Below the bar; else on top of a sheet. */
  readonly onPlate?: boolean;
}

/** Parts of one thing, one seen at a time. Not for steps. */
export function Tabs({ label, tabs, current, onChange, onPlate }: TabsProps) {
  return (
    <Base.Root value={current} onValueChange={onChange}>
      <Base.List className={classNames('tabs', onPlate && 'on-plate')} aria-label={label}>
        {tabs.map(({ id, text, count, urgent, disabled }) => (
          <Base.Tab key={id} value={id} disabled={disabled ?? false}>
            {text}
            {urgent ? <Count red count={count ?? 0} /> : count !== undefined && <b>{count}</b>}
          </Base.Tab>
        ))}
      </Base.List>
    </Base.Root>
  );
}
