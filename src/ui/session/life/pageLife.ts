/** What the page notices of the person in front of it. */
export interface PageLife {
  /** A press, a key, a turn of the wheel; never what it was. */
  onActivity(listener: () => void): () => void;
  /** The window is looked at again: it came to the front, or is seen again. */
  onReturn(listener: () => void): () => void;
}
