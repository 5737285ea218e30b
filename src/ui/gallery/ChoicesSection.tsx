import type { SectionProps } from './samples.ts';

export function ChoicesSection(_: SectionProps) {
  return null;
}
