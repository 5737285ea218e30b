import { Menu as Base } from '@base-ui/react/menu';
import type { ReactElement } from 'react';
import { classNames } from '../base/classNames.ts';
import { useLayers } from '../base/layers.tsx';
import { KeyHint } from '../keys/KeyHint.tsx';

export interface MenuAction {
  readonly text: string;
  readonly icon?: ReactElement;
  readonly shortcut?: string;
  readonly danger?: boolean;
  readonly disabled?: boolean;
  readonly onChoose: () => void;
}

export interface MenuProps {
  /** The key that opens it. */
  readonly trigger: ReactElement;
  /** Rare actions, in groups with a line between them. What is needed all day is a key. */
  readonly groups: readonly (readonly MenuAction[])[];
  readonly align?: 'start' | 'end';
}

const GAP = 6;

export function Menu({ trigger, groups, align = 'start' }: MenuProps) {
  return (
    <Base.Root>
      <Base.Trigger render={trigger} />
      <Base.Portal container={useLayers()}>
        <Base.Positioner className="floats" sideOffset={GAP} align={align}>
          <Base.Popup className="pop">
            {groups.flatMap((actions, at) => [
              at > 0 && <Base.Separator key={`line ${actions[0]?.text}`} render={<hr />} />,
              ...actions.map((action) => <Action key={action.text} {...action} />),
            ])}
          </Base.Popup>
        </Base.Positioner>
      </Base.Portal>
    </Base.Root>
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
