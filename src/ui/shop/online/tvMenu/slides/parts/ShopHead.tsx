import type { ReactNode } from 'react';
import type { Scene } from '../scene.ts';
import { Clock } from './Clock.tsx';
import { Logo } from './Logo.tsx';
import { OpenState } from './OpenState.tsx';

export interface ShopHeadProps {
  readonly scene: Scene;
  /** Shown between the shop's name and whether it is open. */
  readonly children?: ReactNode;
}

export function ShopHead({ scene, children }: ShopHeadProps) {
  return (
    <header className="head">
      <Logo scene={scene} />
      <span className="shop">
        <bdi>{scene.shop.name}</bdi>
      </span>
      {children}
      <OpenState scene={scene} />
      <Clock scene={scene} />
    </header>
  );
}
