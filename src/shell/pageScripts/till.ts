// Runs in the page before its own code and gives it its only way out. It travels as text, so it uses nothing from outside.

interface Port {
  call(channel: string, value: unknown): Promise<unknown>;
}

export function offerTill(port: Port): void {
  const till = Object.freeze({ read: () => port.call('slip:read', null), addNote: () => port.call('slip:addNote', null) });
  Object.defineProperty(window, 'till', { value: till });
}
