import type { Tone } from '../../newOrderAlert.ts';
import type { Speaker } from '../alertSound.ts';

const SILENT = 0.0001; // an exponential ramp never reaches nothing
const ATTACK = 0.02; // seconds, as the next
const RELEASE = 0.03;

function schedule(context: AudioContext, [frequencies, start, length]: Tone, isLoud: boolean): readonly OscillatorNode[] {
  const begins = context.currentTime + start;
  const ends = begins + length;
  const peak = (isLoud ? 1 : 0.5) / frequencies.length;
  return frequencies.map((frequency) => {
    const [oscillator, volume] = [context.createOscillator(), context.createGain()];
    oscillator.type = isLoud ? 'square' : 'sine';
    oscillator.frequency.value = frequency;
    volume.gain.setValueAtTime(SILENT, begins);
    volume.gain.exponentialRampToValueAtTime(peak, begins + ATTACK);
    volume.gain.setValueAtTime(peak, Math.max(begins + RELEASE, ends - RELEASE));
    volume.gain.exponentialRampToValueAtTime(SILENT, ends);
    oscillator.connect(volume).connect(context.destination);
    oscillator.start(begins);
    oscillator.stop(ends + 0.01);
    return oscillator;
  });
}

const RESUME_MS = 500; // where nobody has touched the page, `resume` never ends

/** All goes through one context, the file as well: pages may load it, but not as a medium of its own. */
export function createSpeaker(): Speaker {
  let context: AudioContext | null = null; // made with the first sound
  const files = new Map<string, AudioBuffer>();
  let sounding = 0;

  async function woken(): Promise<AudioContext> {
    context ??= new AudioContext();
    if (context.state !== 'running') {
      await Promise.race([context.resume(), new Promise((late) => setTimeout(late, RESUME_MS))]);
    }
    return context;
  }

  /** A sound device that stays open keeps the computer awake, all night if need be. */
  function rest(): void {
    if (sounding === 0) void context?.suspend();
  }

  function restAfter(sound: AudioScheduledSourceNode): void {
    sounding += 1;
    sound.addEventListener('ended', () => {
      sounding -= 1;
      rest();
    });
  }

  async function read(address: string, ready: AudioContext): Promise<AudioBuffer> {
    const reply = await fetch(address);
    if (!reply.ok) throw new Error(`${address}: ${reply.status}`);
    const file = await ready.decodeAudioData(await reply.arrayBuffer());
    files.set(address, file);
    return file;
  }

  return Object.freeze<Speaker>({
    async playFile(address) {
      const file = files.get(address) ?? (await read(address, await woken()));
      const ready = await woken();
      if (ready.state !== 'running') return 'blocked';
      const source = ready.createBufferSource();
      source.buffer = file;
      source.connect(ready.destination);
      restAfter(source);
      source.start();
      return 'played';
    },
    async playTones(tones, isLoud) {
      const ready = await woken();
      if (ready.state !== 'running') return 'blocked';
      for (const sound of tones.flatMap((tone) => schedule(ready, tone, isLoud))) restAfter(sound);
      return 'played';
    },
    async unlock() {
      await woken();
      rest();
    },
  });
}
