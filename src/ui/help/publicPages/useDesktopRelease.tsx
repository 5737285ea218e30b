import { useEffect, useState } from 'react';
import { useShop } from '../../base/ShopProvider.tsx';
import { resolveLatestInstaller } from '../download/newestInstaller.ts';

export type WindowsApp =
  | { readonly status: 'loading' | 'none' }
  /** `version` may be empty. */
  | { readonly status: 'ready'; readonly version: string; readonly url: string }
  /** It is what shows this page. */
  | { readonly status: 'here'; readonly version: string };

/** The program itself can't reach the folder of installers, and has no need to. */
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
