import type { SectionProps } from './samples.ts';

export function FieldsSection(_: SectionProps) {
  return null;
}
