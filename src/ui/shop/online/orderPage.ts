/** The window around the page, as far as online orders have to know it. */
export interface OrderPage {
  isVisible(): boolean;
  isOnline(): boolean;
  /** Somebody has come back to the window. */
  onReturn(listener: () => void): () => void;
  /** It went online, or offline. */
  onNetwork(listener: () => void): () => void;
  /** The page goes for good. A close that is called off leaves it standing, and is no reason to stop. */
  onLeave(listener: () => void): () => void;
  /** The browser had kept the page, and shows it again. */
  onBack(listener: () => void): () => void;
}
