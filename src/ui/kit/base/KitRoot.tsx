// The frame that the parts of the kit need around them: the reading direction, icons, one place for everything that floats, and the lock
// over the whole program.

import { DirectionProvider } from '@base-ui/react/direction-provider';
import { Tooltip } from '@base-ui/react/tooltip';
import { LucideProvider } from 'lucide-react';
import type { AmountStyle } from './amountStyle.ts';
import { AmountStyleContext } from './amountStyleContext.tsx';
import { type BusyWords, BusyWordsContext } from './busyWords.tsx';
import { type ChoiceWords, ChoiceWordsContext } from './choiceWords.tsx';
import type { DigitGroups } from './digitGroups.ts';
import { DigitGroupsContext } from './digitGroupsContext.tsx';
import { Lockable, type LockableProps } from './Lockable.tsx';
import { Layers } from './layers.tsx';

export interface KitRootProps extends LockableProps {
  /** As the page's own `dir`. */
  readonly direction: 'ltr' | 'rtl';
  readonly busyWords: BusyWords;
  readonly choiceWords: ChoiceWords;
  /** How the shop's currency groups the digits of an amount. */
  readonly digitGroups: DigitGroups;
  readonly amountStyle: AmountStyle;
}

const TOOLTIP_DELAY_MS = 400; // a pointer that only passes over a button on its way to the next one leaves sooner

export function KitRoot({ direction, busyWords, choiceWords, digitGroups, amountStyle, children, ...lock }: KitRootProps) {
  return (
    <DirectionProvider direction={direction}>
      <LucideProvider size={20} strokeWidth={1.8}>
        <Tooltip.Provider delay={TOOLTIP_DELAY_MS}>
          <Lockable {...lock}>
            <BusyWordsContext value={busyWords}>
              <ChoiceWordsContext value={choiceWords}>
                <DigitGroupsContext value={digitGroups}>
                  <AmountStyleContext value={amountStyle}>
                    <Layers>{children}</Layers>
                  </AmountStyleContext>
                </DigitGroupsContext>
              </ChoiceWordsContext>
            </BusyWordsContext>
          </Lockable>
        </Tooltip.Provider>
      </LucideProvider>
    </DirectionProvider>
  );
}
