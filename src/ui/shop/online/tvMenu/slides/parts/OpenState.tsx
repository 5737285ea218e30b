import type { Scene } from '../scene.ts';

export function OpenState({ scene: { open } }: { readonly scene: Scene }) {
  return open && <span className={open.isOpen ? 'open' : 'open off'}>{open.sentence}</span>;
}
