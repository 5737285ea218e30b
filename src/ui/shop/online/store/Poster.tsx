import type { PosterWords } from './posterWords.ts';

export interface PosterProps {
  readonly words: PosterWords;
  /** Any CSS background. */
  readonly background: string;
  /** The background colour of the code, and of the panel around it. */
  readonly paper: string;
  /** The address of the code's picture; empty when there is no code. */
  readonly code: string;
}

/** A card for the tables of the shop, printed on A5. The code is the largest thing on it. */
export function Poster({ words: { lang, initials, name, cta, link, foot }, background, paper, code }: PosterProps) {
  return (
    <article className="poster" data-uncovered="whole" style={{ background }}>
      <span className="initials">{initials}</span>
      <h1 dir="auto">{name}</h1>
      <h2 dir="auto" lang={lang}>
        {cta}
      </h2>
      {code && (
        <div style={{ background: paper }}>
          <img src={code} alt="" width={260} height={260} />
        </div>
      )}
      <b dir="ltr">{link}</b>
      <small dir="auto" lang={lang}>
        {foot}
      </small>
    </article>
  );
}
