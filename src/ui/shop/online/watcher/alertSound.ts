// The sound for a new order. The loud one is made of tones, because it must be heard in a busy shop whatever the sound file is like. The
// chime is a file, and is made of tones when that can't be played.

import type { Log } from '../../../../contracts/log.ts';
import { ALERT_SOUND_FILE, AlertMode, LOUD_TONES, SOFT_TONES, type Tone } from '../newOrderAlert.ts';

/** "blocked": the browser plays nothing before somebody has touched the page. */
export type SoundOutcome = 'played' | 'blocked' | 'failed';

export interface Speaker {
  /** Throws when the file is missing or can't be played. */
  playFile(address: string): Promise<SoundOutcome>;
  playTones(tones: readonly Tone[], isLoud: boolean): Promise<SoundOutcome>;
  /** Works only while a press is being handled. */
  unlock(): Promise<void>;
}

export interface AlertSound {
  play(mode: AlertMode): Promise<SoundOutcome | 'off'>;
  unlock(): Promise<boolean>;
}

export function createOrderAlertSound(speaker: Speaker, log: Log): AlertSound {
  let hasFile = true; // false once it could not be played

  async function chime(): Promise<SoundOutcome> {
    if (!hasFile) return speaker.playTones(SOFT_TONES, false);
    try {
      return await speaker.playFile(ALERT_SOUND_FILE);
    } catch (error) {
      log('onlineOrders.soundFileFailed', { error: String(error) });
      hasFile = false;
      return speaker.playTones(SOFT_TONES, false);
    }
  }

  return Object.freeze<AlertSound>({
    async play(mode) {
      if (mode === AlertMode.OFF) return 'off';
      try {
        return await (mode === AlertMode.LOUD ? speaker.playTones(LOUD_TONES, true) : chime());
      } catch (error) {
        log('onlineOrders.soundFailed', { error: String(error) });
        return 'failed';
      }
    },
    async unlock() {
      try {
        await speaker.unlock();
        return true;
      } catch (error) {
        log('onlineOrders.soundNotUnlocked', { error: String(error) });
        return false;
      }
    },
  });
}
