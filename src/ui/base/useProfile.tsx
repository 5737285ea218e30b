import { useEffect, useState } from 'react';
import type { UserProfile } from './api/account.ts';
import { useShop } from './ShopProvider.tsx';

/** Who is signed in; null until that is known. */
export function useProfile(): UserProfile | null {
  const { readProfileCache, getProfile } = useShop().calls.account;
  const [profile, setProfile] = useState<UserProfile | null>(readProfileCache);
  useEffect(() => {
    let isShown = true;
    void getProfile().then((told) => isShown && told && setProfile(told));
    return () => {
      isShown = false;
    };
  }, [getProfile]);
  return profile;
}
