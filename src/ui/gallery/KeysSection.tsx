import type { SectionProps } from './samples.ts';

export function KeysSection(_: SectionProps) {
  return (
    <button type="button" className="key next">
      Save
    </button>
  );
}
