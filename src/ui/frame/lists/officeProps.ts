import type { OnNavigate } from '../../base/screenData.ts';

/** What a page of the back office is given. */
export interface OfficeProps {
  readonly onNavigate: OnNavigate;
  readonly onLogout: () => void;
}
