// Finds the fewest steps of a random day that still make it fail in the same way: steps are left out, many at a time and then one by one.

/** Runs the day without these steps; returns its failure, or null. */
export type LiveWithout = (without: ReadonlySet<number>) => Promise<Error | null>;

const MOST_TRIES = 40; // some minutes

/** The first words of the message, before amounts and names, which differ with other steps. */
const kindOf = ({ message }: Error) => message.split(/[\d:,]/)[0];

export async function smallestStory(steps: number, failure: Error, liveWithout: LiveWithout): Promise<Error> {
  const all = Array.from({ length: steps }, (_, step) => step);
  let kept: readonly number[] = all;
  let story = failure;
  let tries = 0;
  for (let size = Math.ceil(steps / 2); size > 0; size = size === 1 ? 0 : Math.ceil(size / 2)) {
    let from = 0;
    while (from < kept.length && tries < MOST_TRIES) {
      const fewer = kept.toSpliced(from, size);
      tries += 1;
      const other = await liveWithout(new Set(all.filter((step) => !fewer.includes(step))));
      if (other && kindOf(other) === kindOf(failure)) {
        kept = fewer;
        story = other;
      } else from += size;
    }
  }
  return story;
}
