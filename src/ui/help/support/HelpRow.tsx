import type { ReactElement, ReactNode, Ref } from 'react';

export interface HelpRowProps {
  readonly icon: ReactElement;
  readonly title: ReactNode;
  /** Below the title: what one finds there. */
  readonly children: ReactNode;
  /** The way there. */
  readonly end?: ReactNode;
  /** To bring the focus to what the row says. */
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
