import type { Tone } from '../../newOrderAlert.ts';
import type { Speaker } from '../alertSound.ts';

const SILENT = 0.0001; // an exponential ramp can't reach 0
const ATTACK = 0.02; // seconds, as is the next one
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

const RESUME_MS = 500; // ms; `resume` never settles before somebody has touched the page

/** All sounds go through one audio context, the file too: the page may fetch the file, but may not load it as a media element. */
export function createSpeaker(): Speaker {
  let context: AudioContext | null = null; // created with the first sound
  const files = new Map<string, AudioBuffer>();
  let sounding = 0;

  async function woken(): Promise<AudioContext> {
    context ??= new AudioContext();
    if (context.state !== 'running') {
      await Promise.race([context.resume(), new Promise((late) => setTimeout(late, RESUME_MS))]);
    }
    return context;
  }

  /** An audio device that stays open keeps the computer awake, even all night. */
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
