import { ChevronRight } from 'lucide-react';
import type { ReactElement } from 'react';

export interface PageGroup<Id extends string> {
  readonly id: string;
  readonly title: string;
  readonly icon: ReactElement;
  readonly pages: readonly { readonly id: Id; readonly text: string }[];
}

export interface GroupsFrameProps<Id extends string> {
  readonly groups: readonly PageGroup<Id>[];
  readonly onOpen: (id: Id) => void;
}

/** A page that shows groups of entries leading to other pages. */
export function GroupsFrame<Id extends string>({ groups, onOpen }: GroupsFrameProps<Id>) {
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
