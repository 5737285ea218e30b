import { ArrowLeft } from 'lucide-react';
import { type ReactNode, useEffect, useRef } from 'react';
import { classNames } from '../../kit/base/classNames.ts';
import { Button } from '../../kit/buttons/Button.tsx';

export interface TwoPanesProps {
  readonly list: ReactNode;
  /** The record chosen in the list; null when none is. */
  readonly record: ReactNode | null;
  /** Shown in its place: "Pick an order to see its details." */
  readonly nothingPicked: ReactNode;
  /** Leads back to the list where there is no room for both and the record covers it. */
  readonly back: { readonly text: string; readonly onBack: () => void };
}

/** A list beside the record that is chosen in it, for working through the list one by one. */
export function TwoPanes({ list, record, nothingPicked, back }: TwoPanesProps) {
  const rows = useRef<HTMLDivElement>(null);
  const backButton = useRef<HTMLButtonElement>(null);
  const picked = record !== null;
  const wasPicked = useRef(picked);
  useEffect(() => {
    if (picked && !wasPicked.current && backButton.current?.checkVisibility()) backButton.current.focus(); // the focused row is covered
    wasPicked.current = picked;
  }, [picked]);
  const goBack = () => {
    const row = rows.current?.querySelector<HTMLElement>('[aria-current]');
    back.onBack();
    requestAnimationFrame(() => row?.focus()); // the row is hidden until then
  };
  return (
    <div className={classNames('panes', picked && 'picked')}>
      <div className="pane-list" ref={rows}>
        {list}
      </div>
      <div className="pane-record">
        <Button kind="outline" size="form" className="pane-back" ref={backButton} onClick={goBack}>
          <ArrowLeft />
          {back.text}
        </Button>
        {record ?? <p className="none">{nothingPicked}</p>}
      </div>
    </div>
  );
}
