// One log for the whole program: an event name and a flat record. The sink scrubs and writes it; callers never log
// tokens, keys, passwords or codes in the first place.

export type Log = (event: string, data?: Record<string, unknown>) => void;
