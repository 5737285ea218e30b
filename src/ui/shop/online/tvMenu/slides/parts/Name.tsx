import { classNames } from '../../../../../kit/base/classNames.ts';
import type { Scene } from '../scene.ts';

// Above so many letters, a name is set smaller, so that it keeps to three lines.
const LONG = 22;
const VERY_LONG = 44;

export function Name({ scene: { slide } }: { readonly scene: Scene }) {
  const { length } = slide.name;
  return (
    <div className={classNames('name', length > LONG && 'long', length > VERY_LONG && 'very')} dir="auto">
      {slide.name}
    </div>
  );
}
