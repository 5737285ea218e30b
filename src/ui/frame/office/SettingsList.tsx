import { ChevronRight } from 'lucide-react';
import { type ReactElement, useLayoutEffect, useRef } from 'react';
import './settingsList.css';

export interface SettingsEntry {
  readonly id: string;
  readonly text: string;
  readonly icon: ReactElement;
  /** The current value, such as the language. */
  readonly value?: string;
  readonly onOpen: () => void;
}

type Group = readonly SettingsEntry[];

export interface SettingsListProps {
  /** The name of the menu, for screen readers. */
  readonly label: string;
  /** `side` stands beside a page, `home` is a page of its own. */
  readonly variant?: 'side' | 'home';
  /** The program's own entries come last. An empty group isn't drawn. */
  readonly groups: readonly Group[];
  readonly current: string | null;
  /** The entry whose page the user has just left; it gets the focus. */
  readonly left?: string | null;
  readonly version: string;
}

export function SettingsList({ label, variant = 'side', groups, current, left = null, version }: SettingsListProps) {
  const box = useRef<HTMLElement>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another page has another current row
  useLayoutEffect(() => {
    box.current?.querySelector('[aria-current]')?.scrollIntoView({ block: 'nearest' });
  }, [current]);
  useLayoutEffect(() => box.current?.querySelector<HTMLElement>('[data-left]')?.focus(), []);
  const shown = groups.filter((entries) => entries.length > 0);
  const list = (entries: Group) => <EntryList key={entries[0]?.id} entries={entries} current={current} left={left} />;
  const note = <p>{version}</p>;
  return (
    <nav className={`settings-menu settings-menu-${variant}`} aria-label={label} ref={box}>
      {variant === 'side' ? (
        <>
          {shown.map(list)}
          {note}
        </>
      ) : (
        <>
          <div>
            {shown
              .slice(0, -2)
              .filter((_, at) => at % 2 === 0)
              .map(list)}
          </div>
          <div>
            {shown
              .slice(0, -2)
              .filter((_, at) => at % 2 === 1)
              .map(list)}
          </div>
          {/* The user's own entry, then those of the program. */}
          <div>
            {shown.slice(-2).map(list)}
            {note}
          </div>
        </>
      )}
    </nav>
  );
}

interface EntryListProps extends Required<Pick<SettingsListProps, 'current' | 'left'>> {
  readonly entries: Group;
}

function EntryList({ entries, current, left }: EntryListProps) {
  return (
    <ul>
      {entries.map(({ id, text, icon, value, onOpen }) => (
        <li key={id}>
          <button
            type="button"
            data-left={id === left || undefined}
            aria-current={id === current ? 'page' : undefined}
            onClick={onOpen}
          >
            {icon}
            <span className="grow">{text}</span>
            {value && <span className="now">{value}</span>}
            <ChevronRight className="go" />
          </button>
        </li>
      ))}
    </ul>
  );
}
