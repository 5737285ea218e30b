import type { WindowChannel, WindowMessage } from '../windowLeader.ts';

/** Connects the windows that show the same shop. */
export function createWindowChannel(businessId: string): WindowChannel {
  const channel = new BroadcastChannel(`zelmar-online-orders:${businessId}`);
  return Object.freeze<WindowChannel>({
    post: (message) => channel.postMessage(message),
    onMessage(listener) {
      const hear = ({ data }: MessageEvent<WindowMessage>) => listener(data); // only this program's own pages can send here
      channel.addEventListener('message', hear);
      return () => channel.removeEventListener('message', hear);
    },
  });
}
