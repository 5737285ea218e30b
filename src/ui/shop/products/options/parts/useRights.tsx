import { useAuth } from '../../../../session/auth/AuthProvider.tsx';

export interface OptionRights {
  readonly create: boolean;
  readonly edit: boolean;
  readonly remove: boolean;
}

/** `code`: the word by which the rights call it. */
export function useRights(code: 'CATEGORY' | 'DISCOUNT' | 'MODIFIER' | 'OTHERCHARESONBILL'): OptionRights {
  const { hasPermission } = useAuth();
  const may = (what: string) => hasPermission(`ACCESS_${code}_${what}`);
  return { create: may('CREATE'), edit: may('EDIT'), remove: may('DELETE') };
}
