// How the gallery shows a part: its name, and under it the part in its states.

import type { ReactNode } from 'react';

export interface ExampleProps {
  /** As the component is called. */
  readonly name: string;
  /** The state that is shown: "error", "with unit". */
  readonly kind?: string;
  /** In pixels; without it as wide as the part needs. */
  readonly width?: number;
  readonly children: ReactNode;
}

export function Example({ name, kind, width, children }: ExampleProps) {
  return (
    <figure style={{ inlineSize: width }}>
      <figcaption>
        {name} {kind && <code>{kind}</code>}
      </figcaption>
      <div className="states">{children}</div>
    </figure>
  );
}

export function State({ name, children }: { readonly name: string; readonly children: ReactNode }) {
  return (
    <div className="state">
      <small>{name}</small>
      {children}
    </div>
  );
}
