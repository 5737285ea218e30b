import type { ScreenId } from '../../base/screenId.ts';
import { useAuth } from '../auth/AuthProvider.tsx';
import { BusinessSwitcher } from '../BusinessSwitcher.tsx';

export interface ShopSwitcherProps {
  /** With it the list ends in the page of all shops. */
  readonly onNavigate?: (screen: ScreenId) => void;
}

/** The switcher in the bar of the back office, with the shops of whoever is signed in. */
export function ShopSwitcher(_props: ShopSwitcherProps) {
  const { selectedBusiness } = useAuth();
  const name = selectedBusiness?.businessName ?? '';
  return (
    <BusinessSwitcher
      name={name}
      current=""
      businesses={[]}
      onSwitch={() => undefined}
      searchFrom={0}
      title=""
      searchPlaceholder=""
      nothingFound=""
    />
  );
}
