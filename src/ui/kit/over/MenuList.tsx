import { Menu as Base } from '@base-ui/react/menu';
import type { ReactElement } from 'react';
import { classNames } from '../base/classNames.ts';
import { useLayers } from '../base/layers.tsx';
import { KeyHint } from '../buttons/KeyHint.tsx';

export interface MenuAction {
  readonly text: string;
  readonly icon?: ReactElement;
  readonly shortcut?: string;
  readonly danger?: boolean;
  readonly disabled?: boolean;
  readonly onChoose: () => void;
}

export interface MenuListProps {
  /** Rare actions, in groups separated by a line. Frequent actions are buttons. */
  readonly groups: readonly (readonly MenuAction[])[];
  readonly align?: 'start' | 'end';
  /** The element beside which the menu opens, and which gets the focus afterwards; by default the menu's own button. */
  readonly at?: HTMLElement;
}

const GAP = 6;

export function MenuList({ groups, align = 'start', at }: MenuListProps) {
  return (
    <Base.Portal container={useLayers()}>
      <Base.Positioner className="floats" sideOffset={GAP} align={align} {...(at && { anchor: at })}>
        <Base.Popup className="pop" {...(at && { finalFocus: () => at })}>
          {groups.flatMap((actions, place) => [
            place > 0 && <Base.Separator key={`line ${actions[0]?.text}`} render={<hr />} />,
            ...actions.map((action) => <Action key={action.text} {...action} />),
          ])}
        </Base.Popup>
      </Base.Positioner>
    </Base.Portal>
  );
}

function Action({ text, icon, shortcut, danger, disabled = false, onChoose }: MenuAction) {
  return (
    <Base.Item className={classNames('opt', danger && 'danger')} disabled={disabled} label={text} onClick={onChoose}>
      {icon}
      <span className="grow cut">{text}</span>
      {shortcut && <KeyHint keys={shortcut} />}
    </Base.Item>
  );
}
