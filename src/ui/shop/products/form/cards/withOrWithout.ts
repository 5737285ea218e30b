/** The ids with or without `id`. The others keep their order, and a new one comes last. */
export const withOrWithout = (ids: readonly string[], id: string, on: boolean): readonly string[] => {
  const others = ids.filter((other) => other !== id);
  return on ? [...others, id] : others;
};
