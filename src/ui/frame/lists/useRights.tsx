import { useAuth } from '../../session/auth/AuthProvider.tsx';

export interface RowRights {
  readonly create: boolean;
  readonly edit: boolean;
  readonly remove: boolean;
}

export type RightWord =
  'CATEGORY' | 'DISCOUNT' | 'MODIFIER' | 'OTHERCHARESONBILL' | 'PAYMENTTYPE' | 'TAX' | 'DININGOPTION' | 'ROLE' | 'EMPLOYEE';

/** `code`: the word by which the rights call it. */
export function useRights(code: RightWord): RowRights {
  const { hasPermission } = useAuth();
  const may = (what: string) => hasPermission(`ACCESS_${code}_${what}`);
  return { create: may('CREATE'), edit: may('EDIT'), remove: may('DELETE') };
}
