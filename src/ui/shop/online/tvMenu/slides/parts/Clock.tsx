import type { Scene } from '../scene.ts';

export function Clock({ scene: { clock } }: { readonly scene: Scene }) {
  return clock && <bdi className="clock">{clock}</bdi>;
}
