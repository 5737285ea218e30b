/** The window around the page, as far as online orders have to know it. */
export interface OrderPage {
  isVisible(): boolean;
  /**
   * Whether there is a cable. A server whose online orders alone are out of order counts as away for a moment after each question, and whoever asked
   * again as soon as it is back would keep it away from all others.
   */
  isOnline(): boolean;
  /** Somebody has come back to the window. */
  onReturn(listener: () => void): () => void;
  onNetwork(listener: () => void): () => void;
  /** The page goes for good. A close that is called off leaves it standing, and is no reason to stop. */
  onLeave(listener: () => void): () => void;
  /** The browser had kept the page, and shows it again. */
  onBack(listener: () => void): () => void;
}
