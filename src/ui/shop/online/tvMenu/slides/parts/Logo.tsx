import { firstLetters } from '../../../storeLook/initials.ts';
import type { Scene } from '../scene.ts';

export function Logo({ scene: { shop } }: { readonly scene: Scene }) {
  return <span className="logo">{shop.logoUrl ? <img src={shop.logoUrl} alt="" /> : firstLetters(shop.name, 2)}</span>;
}
