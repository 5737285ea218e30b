// Steps that must never overlap, such as two sign-ins opening two databases, wait for one another here in arrival order. A step
// that fails fails for its own caller only.

export type InTurn = <T>(step: () => Promise<T>) => Promise<T>;

export function oneAtATime(): InTurn {
  let last: Promise<unknown> = Promise.resolve();
  return (step) => {
    const run = last.then(step);
    last = run.catch(() => {});
    return run;
  };
}
