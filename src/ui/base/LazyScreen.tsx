// Each screen of the back office is a file of its own, loaded when the screen is first opened. The most used ones are loaded ahead while
// nobody types, so that opening them shows no wait.

import { type ReactNode, useEffect, useState } from 'react';

type Screen<Props> = (props: Props) => ReactNode;

export interface ScreenFile<Props> {
  /** Tells two screens apart that are shown in the same place. */
  readonly screenName: string;
  /** All callers share one load. After a failure, the next call loads again. */
  preload(): Promise<Screen<Props>>;
  /** Null until the file is loaded. */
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
  /** Shown until the file is loaded. */
  readonly waiting?: ReactNode;
}

/** The key makes React treat two screens that follow each other in the same place as two components, each with its own state. */
export function LazyScreen<Props extends object>(props: LazyScreenProps<Props>) {
  return <LoadedScreen key={props.file.screenName} {...props} />;
}

/** Does without Suspense, which holds a screen back for 300 ms after it has shown a fallback; the file is loaded in a tenth of that. */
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
