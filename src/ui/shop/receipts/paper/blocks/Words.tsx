import { isTall } from '../tallLetters.ts';

/** What somebody typed, in whichever letters: a shop that works in English may well sell அரிசி. */
export const Words = ({ children }: { readonly children: string }) =>
  isTall(children) ? <span className="tall">{children}</span> : children;
