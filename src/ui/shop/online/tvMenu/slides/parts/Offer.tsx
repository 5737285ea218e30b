import type { Scene } from '../scene.ts';

export function Offer({ scene: { offer } }: { readonly scene: Scene }) {
  return offer && <span className="offer">🎁 {offer}</span>;
}
