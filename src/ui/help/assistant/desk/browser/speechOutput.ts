import type { SpeechOutput } from '../readAloud.ts';

/** Null where the browser can't speak. */
export function createSpeechOutput(page: Window): SpeechOutput | null {
  if (!('speechSynthesis' in page)) return null;
  const engine = page.speechSynthesis;
  let queued: readonly SpeechSynthesisUtterance[] = []; // kept, because browsers don't report the end of a garbage-collected one
  return Object.freeze<SpeechOutput>({
    voices: () => engine.getVoices(),
    onVoices(listener) {
      engine.addEventListener('voiceschanged', listener);
      return () => engine.removeEventListener('voiceschanged', listener);
    },
    say(utterances, ended) {
      queued = utterances.map(({ words, voice, lang, rate }, at) => {
        const utterance = new SpeechSynthesisUtterance(words);
        if (voice instanceof SpeechSynthesisVoice) utterance.voice = voice;
        utterance.lang = lang;
        utterance.rate = rate;
        utterance.onend = () => ended(at, true);
        utterance.onerror = () => ended(at, false);
        return utterance;
      });
      if (engine.paused) engine.resume();
      for (const utterance of queued) engine.speak(utterance);
    },
    silence() {
      queued = [];
      engine.cancel();
    },
  });
}
