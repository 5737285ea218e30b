import { ChevronRight } from 'lucide-react';
import type { ReactElement } from 'react';

export interface PageGroup {
  readonly id: string;
  readonly title: string;
  readonly icon: ReactElement;
  readonly pages: readonly { readonly id: string; readonly text: string }[];
}

export interface GroupsFrameProps {
  readonly groups: readonly PageGroup[];
  readonly onOpen: (id: string) => void;
}

/** A menu of pages. */
export function GroupsFrame({ groups, onOpen }: GroupsFrameProps) {
  return (
    <div className="page">
      <div className="groups">
        {groups.map(({ id: group, title, icon, pages }) => (
          <section key={group} className="sheet">
            <header>
              {icon}
              <h2>{title}</h2>
            </header>
            <ul>
              {pages.map(({ id, text }) => (
                <li key={id}>
                  <button type="button" onClick={() => onOpen(id)}>
                    {text}
                    <ChevronRight className="go" />
                  </button>
                </li>
              ))}
            </ul>
          </section>
        ))}
      </div>
    </div>
  );
}
