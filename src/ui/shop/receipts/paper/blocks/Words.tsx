import { isTall } from '../tallLetters.ts';

/** Text that somebody typed, in any script and direction: a shop that works in English may well sell அரிசி. */
export const Words = ({ children }: { readonly children: string }) => (
  <span dir="auto" className={isTall(children) ? 'tall' : undefined}>
    {children}
  </span>
);
