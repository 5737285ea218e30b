import { classNames } from '../../../kit/base/classNames.ts';
import { useAfter } from '../../../kit/base/useAfter.tsx';

/** For buttons that ask. While an answer is awaited they do nothing, but keep the focus, which a disabled one would lose. */
export function useAskButton(isBusy: boolean) {
  const looksOff = useAfter(isBusy);
  return (className?: string) => ({ 'aria-disabled': isBusy, className: classNames(className, looksOff && 'off') });
}
