import { Tabs as Base } from '@base-ui/react/tabs';
import { classNames } from '../../kit/base/classNames.ts';
import { Count } from '../../kit/says/Count.tsx';

export interface Tab {
  readonly id: string;
  readonly text: string;
  readonly count?: number;
  /** Marks a count that needs attention. */
  readonly urgent?: boolean;
  /** True when the tab has no content yet. */
  readonly disabled?: boolean;
}

export interface TabsProps {
  readonly label: string;
  readonly tabs: readonly Tab[];
  readonly current: string;
  readonly onChange: (id: string) => void;
  /** True for tabs below the page's bar; otherwise they stand on top of a sheet. */
  readonly onPlate?: boolean;
}

/** Shows one of several parts of the same thing. Not for the steps of a task. */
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
