import type { RightWord } from '../../../contracts/rights.ts';
import { useAuth } from '../../session/auth/AuthProvider.tsx';

export interface RowRights {
  readonly create: boolean;
  readonly edit: boolean;
  readonly remove: boolean;
}

/** `code` is the word for the records in the names of the rights. */
export function useRights(code: RightWord): RowRights {
  const { hasPermission } = useAuth();
  const may = (what: 'CREATE' | 'EDIT' | 'DELETE') => hasPermission(`ACCESS_${code}_${what}`);
  return { create: may('CREATE'), edit: may('EDIT'), remove: may('DELETE') };
}
