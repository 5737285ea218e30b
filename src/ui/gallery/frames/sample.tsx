import type { OfficeFrameProps } from '../../frame/office/OfficeFrame.tsx';
import type { FramesTexts } from '../texts/framesTexts.ts';

export interface SampleProps {
  readonly t: FramesTexts;
  /** What is the same on every page. */
  readonly office: Omit<OfficeFrameProps, 'title' | 'back' | 'actions' | 'children'>;
}
