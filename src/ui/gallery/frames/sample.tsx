import type { AdminLayoutProps } from '../../frame/AdminLayout.tsx';
import type { FramesTexts } from '../texts/framesTexts.ts';

export interface SampleProps {
  readonly t: FramesTexts;
  /** What is the same on every page. */
  readonly office: Omit<AdminLayoutProps, 'title' | 'back' | 'actions' | 'children'>;
}
