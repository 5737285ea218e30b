// A screen of the back office comes as a file of its own when it is first opened. The most used ones come before, while nobody types, so
// that opening them shows no wait.

import { type ReactNode, useEffect, useState } from 'react';

type Screen<Props> = (props: Props) => ReactNode;

export interface ScreenFile<Props> {
  /** Tells two of them apart that show in one place. */
  readonly screenName: string;
  /** One load for all who ask. A failed one is forgotten, and the next asks again. */
  preload(): Promise<Screen<Props>>;
  /** Null until it is there. */
  loaded(): Screen<Props> | null;
}

export function lazyScreen<Props>(
  load: () => Promise<{ readonly default: Screen<Props> }>,
  screenName: string,
): ScreenFile<Props> {
  let screen: Screen<Props> | null = null;
  let loading: Promise<Screen<Props>> | null = null;

  async function fetchScreen(): Promise<Screen<Props>> {
    try {
      const file = await load();
      screen = file.default;
      return file.default;
    } catch (error) {
      loading = null;
      throw error;
    }
  }

  return Object.freeze({
    screenName,
    preload() {
      loading ??= fetchScreen();
      return loading;
    },
    loaded: () => screen,
  });
}

export interface LazyScreenProps<Props> {
  readonly file: ScreenFile<Props>;
  readonly given: Props;
  /** What shows until the file is there. */
  readonly waiting?: ReactNode;
}

/** Two of them in a row stand in the same place of the page, and are two screens all the same. */
export function LazyScreen<Props extends object>(props: LazyScreenProps<Props>) {
  return <LoadedScreen key={props.file.screenName} {...props} />;
}

/** Not by Suspense: that holds a screen back for 300 ms after it has shown that it waits, and the file is here in a tenth of it. */
function LoadedScreen<Props extends object>({ file, given, waiting }: LazyScreenProps<Props>) {
  const [Screen, setScreen] = useState(file.loaded);
  const [failure, setFailure] = useState<{ readonly error: unknown } | null>(null);
  useEffect(() => {
    if (Screen) return;
    file.preload().then(
      (loaded) => setScreen(() => loaded),
      (error: unknown) => setFailure({ error }),
    );
  }, [Screen, file]);
  if (failure) throw failure.error;
  return Screen ? <Screen {...given} /> : waiting;
}
