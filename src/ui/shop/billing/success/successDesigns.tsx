// The screen after a payment comes in five looks, of which a shop uses one. That one loads ahead, so that the first customer's change
// doesn't wait for it.

import { useEffect } from 'react';
import { lazyScreen, type ScreenFile } from '../../../base/LazyScreen.tsx';
import { useShop } from '../../../base/ShopProvider.tsx';
import type { DesignProps } from './designProps.ts';

const CLASSIC = lazyScreen(() => import('./designs/SuccessDesign1.tsx'), 'SuccessDesign1');

const SUCCESS_DESIGN_LOADERS: ReadonlyMap<number, ScreenFile<DesignProps>> = new Map([
  [1, CLASSIC],
  [2, lazyScreen(() => import('./designs/SuccessDesign2.tsx'), 'SuccessDesign2')],
  [3, lazyScreen(() => import('./designs/SuccessDesign3.tsx'), 'SuccessDesign3')],
  [4, lazyScreen(() => import('./designs/SuccessDesign4.tsx'), 'SuccessDesign4')],
  [5, lazyScreen(() => import('./designs/SuccessDesign5.tsx'), 'SuccessDesign5')],
]);

const IDLE_WITHIN_MS = 1500;

export const successDesignOf = (design: number): ScreenFile<DesignProps> => SUCCESS_DESIGN_LOADERS.get(design) ?? CLASSIC;

export function useEarlySuccessDesign(): void {
  const { display, log } = useShop();
  useEffect(() => {
    const loadSuccessDesignEarly = () => {
      const { preload, screenName } = successDesignOf(display.getPaymentSuccessDesign());
      preload().catch((error: unknown) => log('success.designNotLoaded', { screenName, error: String(error) })); // the first sale asks again
    };
    const waiting = requestIdleCallback(loadSuccessDesignEarly, { timeout: IDLE_WITHIN_MS });
    return () => cancelIdleCallback(waiting);
  }, [display, log]);
}
