import type { SectionProps } from './samples.ts';

export function SaysSection(_: SectionProps) {
  return null;
}
