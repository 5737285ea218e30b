import type { ComponentProps, ReactElement } from 'react';
import { classNames } from '../base/classNames.ts';
import { Tooltip } from '../buttons/Tooltip.tsx';

export interface BarButtonProps extends Omit<ComponentProps<'button'>, 'children' | 'className'> {
  readonly icon: ReactElement;
  readonly text: string;
  /** What the button does, in more words than fit into it. */
  readonly hint?: string | undefined;
  /** The number of waiting things that the button opens. */
  readonly count?: number | undefined;
  /** True when the action is done: the icon turns green. */
  readonly done?: boolean;
}

/**
 * Hides a text that doesn't fit into two lines, since half a word helps nobody; the icon then stands alone. The hidden text keeps its
 * width, so that the button does too.
 */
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
