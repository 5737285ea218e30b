// The parts from which the main process is put together; the program passes real ones, a test its own.

import type { Worker } from 'node:worker_threads';
import type { Clock, Timers } from '../../contracts/clock.ts';
import type { Log } from '../../contracts/log.ts';
import type { Profile } from '../../contracts/profile.ts';
import type { Environment } from '../../core/config/runProfile.ts';
import type { Instance, Platform, PlatformOptions } from '../../platform/index.ts';
import type { CreatePrinting } from '../mainPrinting.ts';

export interface TillParts {
  readonly profile: Profile;
  readonly ownerFlagsFile: string;
  /** The program's environment as it was started. */
  readonly env: Environment;
  readonly version: string;
  readonly pagesDir: string;
  readonly syncProblemsDir: string;
  readonly instance: Instance;
  readonly openPlatform: (options: PlatformOptions) => Promise<Platform>;
  /** Used when no window can open; settles once the message was read. */
  readonly tellWithoutBrowser: (title: string, message: string) => Promise<void>;
  /** A thread that waits for its first message. */
  readonly makeThread: () => Worker;
  /** Absent: the till sells without printing. */
  readonly createPrinting?: CreatePrinting;
  /** Called last, once everything is closed. */
  readonly exit: (code: number) => void;
  readonly clock: Clock;
  readonly timers: Timers;
  readonly log: Log;
}
