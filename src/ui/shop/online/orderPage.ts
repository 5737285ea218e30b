/** What online orders need to know about the browser window. */
export interface OrderPage {
  isVisible(): boolean;
  isOnline(): boolean;
  /** The user has come back to the window. */
  onReturn(listener: () => void): () => void;
  /** The connection was lost, or is back. */
  onNetwork(listener: () => void): () => void;
  /** The page is closed for good. A close that was called off doesn't count. */
  onLeave(listener: () => void): () => void;
  /** The browser shows the page again after it had kept it in memory. */
  onBack(listener: () => void): () => void;
}
