import type { Scene } from '../scene.ts';

export function Description({ scene: { description } }: { readonly scene: Scene }) {
  return (
    description && (
      <p className="description" dir="auto">
        {description}
      </p>
    )
  );
}
