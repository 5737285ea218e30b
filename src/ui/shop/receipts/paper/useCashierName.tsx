import { useEffect, useState } from 'react';
import { useCalls } from '../../../base/ShopProvider.tsx';

/** The name of the signed-in user, for receipts; empty until it is known. */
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
