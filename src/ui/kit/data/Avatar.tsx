import { Check } from 'lucide-react';
import type { CSSProperties } from 'react';
import { classNames } from '../base/classNames.ts';

export interface AvatarProps {
  /** One or two; the whole name stands beside it. */
  readonly letters: string;
  /** Without a colour, the avatar stands for nobody in particular. */
  readonly colour?: string | undefined;
  readonly big?: boolean;
  /** Marks the current one. */
  readonly ticked?: boolean;
}

export function Avatar({ letters, colour, big, ticked }: AvatarProps) {
  const style: CSSProperties & Record<'--c', string | undefined> = { '--c': colour };
  return (
    <span className={classNames('ava', big && 'big', !colour && 'none')} style={style} aria-hidden="true">
      {letters}
      {ticked && (
        <span className="ok">
          <Check />
        </span>
      )}
    </span>
  );
}
