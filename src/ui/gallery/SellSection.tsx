import type { SectionProps } from './samples.ts';

export function SellSection(_: SectionProps) {
  return null;
}
