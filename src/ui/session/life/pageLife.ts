/** Tells whether somebody is using the page. */
export interface PageLife {
  /** Called for every click, key or turn of the wheel, without saying which. */
  onActivity(listener: () => void): () => void;
  /** Called when the window comes to the front or becomes visible again. */
  onReturn(listener: () => void): () => void;
}
