import type { SectionProps } from './samples.ts';

export function LanguagesSection(_: SectionProps) {
  return null;
}
