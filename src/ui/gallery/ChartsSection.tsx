import type { SectionProps } from './samples.ts';

export function ChartsSection(_: SectionProps) {
  return null;
}
