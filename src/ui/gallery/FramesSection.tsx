import type { SectionProps } from './samples.ts';

export function FramesSection(_: SectionProps) {
  return null;
}
