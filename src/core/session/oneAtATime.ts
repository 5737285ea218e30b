// Runs steps that must never overlap, such as two sign-ins that each open a database, one after another in order of arrival. A
// failed step rejects for its own caller only.

export type InTurn = <T>(step: () => Promise<T>) => Promise<T>;

export function oneAtATime(): InTurn {
  let last: Promise<unknown> = Promise.resolve();
  return (step) => {
    const run = last.then(step);
    last = run.catch(() => {});
    return run;
  };
}
