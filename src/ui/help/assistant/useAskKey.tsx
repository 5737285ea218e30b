import { useAfter } from '../../kit/base/useAfter.tsx';

/** For keys that ask, while an answer is awaited: they keep the focus, which a disabled one would lose, and do nothing. */
export function useAskKey(isBusy: boolean) {
  const looksOff = useAfter(isBusy);
  return { 'aria-disabled': isBusy || undefined, ...(looksOff && { className: 'off' }) } as const;
}
