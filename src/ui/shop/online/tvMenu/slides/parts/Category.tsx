import type { Scene } from '../scene.ts';

export function Category({ scene: { slide } }: { readonly scene: Scene }) {
  return (
    <span className="category" dir="auto">
      {slide.cat}
    </span>
  );
}
