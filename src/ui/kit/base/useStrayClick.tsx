import { useEffect } from 'react';

const DIALOG = '[role="dialog"]';

/** Some press every key twice. When the first click closes a dialog, the second would press whatever lay beneath: it ends here. */
export function useStrayClick(): void {
  useEffect(() => {
    let dialog: Element | null = null; // in which a row of clicks began
    const hear = (event: MouseEvent) => {
      if (event.detail > 1 && dialog && !dialog.isConnected) {
        event.stopPropagation();
        event.preventDefault();
      } else if (event.detail === 1) dialog = event.target instanceof Element ? event.target.closest(DIALOG) : null;
    };
    addEventListener('click', hear, true);
    return () => removeEventListener('click', hear, true);
  }, []);
}
