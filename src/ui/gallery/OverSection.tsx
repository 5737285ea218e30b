import type { SectionProps } from './samples.ts';

export function OverSection(_: SectionProps) {
  return null;
}
