import { useEffect, useState } from 'react';
import { useCalls } from '../../../base/ShopProvider.tsx';

/** Who is signed in, for receipts; empty until somebody can tell. */
export function useCashierName(): string {
  const { account } = useCalls();
  const [name, setName] = useState(() => account.readProfileCache()?.userName ?? '');
  useEffect(() => {
    if (name) return;
    let isShown = true;
    void account.getProfile().then((profile) => isShown && setName(profile?.userName ?? ''));
    return () => {
      isShown = false;
    };
  }, [account, name]);
  return name;
}
