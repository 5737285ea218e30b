import type { SectionProps } from './samples.ts';

export function DataSection(_: SectionProps) {
  return null;
}
