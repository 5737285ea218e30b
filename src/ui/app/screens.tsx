// Every screen by its id, and where each leads. Screens don't know each other: they say what was done, and this table knows what follows.

import type { ReactNode } from 'react';
import { ScreenId } from '../base/screenId.ts';
import type { Business } from '../session/auth/businesses.ts';
import { SelectBusinessScreen } from '../session/shops/SelectBusinessScreen.tsx';
import { SignInScreen } from '../session/signIn/SignInScreen.tsx';
import { ScreenToCome } from './ScreenToCome.tsx';
import type { ScreenProps } from './screenProps.ts';

export interface ScreenRequest extends ScreenProps {
  readonly businesses: readonly Business[];
}

export function renderScreen(screen: string, { businesses, ...props }: ScreenRequest): ReactNode {
  const { onNavigate } = props;
  const goHome = () => onNavigate(ScreenId.DASHBOARD);
  switch (screen) {
    case ScreenId.LOGIN:
      return <SignInScreen onLoginSuccess={goHome} />;
    case ScreenId.SELECTION:
      return <SelectBusinessScreen businesses={businesses} onSelectionComplete={goHome} />;
    default:
      return <ScreenToCome screen={screen} {...props} />;
  }
}
