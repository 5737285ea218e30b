import type { JsonRecord } from '../../../rules/values.ts';

/** What a page of the back office is given. */
export interface OfficeProps {
  readonly onNavigate: (screen: string, data?: Readonly<JsonRecord>) => void;
  readonly onLogout: () => void;
}
