import type { OnNavigate } from '../../base/screenData.ts';

export interface OfficeProps {
  readonly onNavigate: OnNavigate;
  readonly onLogout: () => void;
}
