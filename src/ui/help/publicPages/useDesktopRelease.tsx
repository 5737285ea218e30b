import { useEffect, useState } from 'react';
import { useShop } from '../../base/ShopProvider.tsx';
import { resolveLatestInstaller } from '../download/newestInstaller.ts';

export type WindowsApp =
  | { readonly status: 'loading' | 'none' }
  /** `version` may be empty. */
  | { readonly status: 'ready'; readonly version: string; readonly url: string }
  /** This page is shown by the program itself. */
  | { readonly status: 'here'; readonly version: string };

/** Within the program, the folder of installers can't be reached and isn't needed. */
export function useDesktopRelease(): WindowsApp {
  const { bridge, log } = useShop();
  const [app, setApp] = useState<WindowsApp>(() => (bridge() ? { status: 'here', version: '' } : { status: 'loading' }));
  useEffect(() => {
    let isWanted = true;
    const till = bridge();
    const asked: Promise<WindowsApp> = till
      ? till.update.get().then((update) => ({ status: 'here', version: update?.current ?? '' }))
      : resolveLatestInstaller((...given) => fetch(...given)).then((found) =>
          found.status === 'ready' ? found : { status: 'none' },
        );
    asked.then(
      (found) => isWanted && setApp(found),
      (error: unknown) => log('download.noVersion', { error: String(error) }),
    );
    return () => {
      isWanted = false;
    };
  }, [bridge, log]);
  return app;
}
