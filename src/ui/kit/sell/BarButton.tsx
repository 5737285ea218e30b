import type { ComponentProps, ReactElement } from 'react';
import { classNames } from '../base/classNames.ts';
import { Tooltip } from '../buttons/Tooltip.tsx';

export interface BarButtonProps extends Omit<ComponentProps<'button'>, 'children' | 'className'> {
  readonly icon: ReactElement;
  readonly text: string;
  /** What it does, in more words than there is room for. */
  readonly hint?: string | undefined;
  /** How many wait behind it. */
  readonly count?: number | undefined;
  /** It has been done: the icon turns green. */
  readonly done?: boolean;
}

/** Half a word helps nobody: where it has no room in two lines, the icon stands alone. The word keeps its width, so that the button keeps its own. */
function wholeOrNone(word: HTMLSpanElement): () => void {
  const text = document.createRange();
  const watch = new ResizeObserver(() => {
    text.selectNodeContents(word);
    word.classList.toggle('none', word.scrollWidth > word.clientWidth + 1 || text.getClientRects().length > 2);
  });
  watch.observe(word);
  return () => watch.disconnect();
}

/** In the bars of a selling screen: an icon with its word below. */
export function BarButton({ icon, text, hint = text, count, done, ...rest }: BarButtonProps) {
  return (
    <Tooltip text={hint}>
      <button type="button" {...rest} className={classNames('ib', done && 'done')}>
        {icon}
        <span className="word" key={text} ref={wholeOrNone}>
          {text}
        </span>
        {count !== undefined && <b>{count}</b>}
      </button>
    </Tooltip>
  );
}
