import { ArrowLeft } from 'lucide-react';
import type { ReactNode } from 'react';
import { classNames } from '../../kit/base/classNames.ts';
import { Button } from '../../kit/keys/Button.tsx';

export interface TwoPanesProps {
  readonly list: ReactNode;
  /** What was picked in the list; null when nothing is. */
  readonly record: ReactNode | null;
  /** Shown in its place: "Pick an order to see its details." */
  readonly nothingPicked: ReactNode;
  /** Without room for both, the record covers the list, and this leads back. */
  readonly back: { readonly text: string; readonly onBack: () => void };
}

/** A list that is worked through one by one. */
export function TwoPanes({ list, record, nothingPicked, back }: TwoPanesProps) {
  return (
    <div className={classNames('panes', record !== null && 'picked')}>
      <div className="pane-list">{list}</div>
      <div className="pane-record">
        <Button kind="outline" size="form" className="pane-back" onClick={back.onBack}>
          <ArrowLeft />
          {back.text}
        </Button>
        {record ?? <p className="none">{nothingPicked}</p>}
      </div>
    </div>
  );
}
