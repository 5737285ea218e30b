import { ChevronRight } from 'lucide-react';
import type { ReactElement } from 'react';

export interface SettingsEntry {
  readonly id: string;
  readonly text: string;
  readonly icon: ReactElement;
  /** What is set there now: the language at hand. */
  readonly value?: string;
  readonly onOpen: () => void;
}

export interface SettingsListProps {
  /** What the menu is; read out. */
  readonly label: string;
  readonly variant?: 'side' | 'home';
  /** The program's own entries come last. An empty group isn't drawn. */
  readonly groups: readonly (readonly SettingsEntry[])[];
  readonly current: string | null;
  readonly version: string;
}

export function SettingsList({ label, variant = 'side', groups, current, version }: SettingsListProps) {
  return (
    <nav className={`settings-menu settings-menu-${variant}`} aria-label={label}>
      {groups
        .filter((entries) => entries.length > 0)
        .map((entries) => (
          <ul key={entries[0]?.id}>
            {entries.map(({ id, text, icon, value, onOpen }) => (
              <li key={id}>
                <button type="button" aria-current={id === current ? 'page' : undefined} onClick={onOpen}>
                  {icon}
                  <span className="grow">{text}</span>
                  {value && <span className="now">{value}</span>}
                  <ChevronRight className="go" />
                </button>
              </li>
            ))}
          </ul>
        ))}
      <p>{version}</p>
    </nav>
  );
}
