import type { ReactElement, ReactNode, Ref } from 'react';

export interface HelpRowProps {
  readonly icon: ReactElement;
  readonly title: ReactNode;
  /** The text below the title. */
  readonly children: ReactNode;
  /** The button or link at the end of the row. */
  readonly end?: ReactNode;
  /** Lets the caller focus the row's text. */
  readonly said?: Ref<HTMLDivElement>;
}

export function HelpRow({ icon, title, children, end, said }: HelpRowProps) {
  return (
    <div className="help-row">
      {icon}
      <div ref={said} tabIndex={said ? -1 : undefined}>
        <h2>{title}</h2>
        {children}
      </div>
      {end}
    </div>
  );
}
