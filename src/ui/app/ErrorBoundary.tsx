// When a screen fails to render, only that screen is replaced by a message: all others can still be opened, and the error is stored for
// support. The texts are fixed, because the translations may be what has failed.

import { TriangleAlert } from 'lucide-react';
import { Component, type ErrorInfo, type ReactNode } from 'react';
import type { PageStore } from '../base/pageStore.ts';
import { Button } from '../kit/buttons/Button.tsx';

export interface ErrorBoundaryProps {
  /** A new key stands for another screen and makes the boundary render its children again. */
  readonly resetKey: string;
  readonly store: PageStore;
  readonly onHome: () => void;
  readonly children: ReactNode;
}

const LAST_ERROR = 'pos.lastRenderError';
const LONGEST_STACK = 2000;

export class ErrorBoundary extends Component<ErrorBoundaryProps, { readonly isBroken: boolean }> {
  override state = { isBroken: false };

  static getDerivedStateFromError = () => ({ isBroken: true });

  override componentDidCatch(error: unknown, { componentStack }: ErrorInfo) {
    console.error('[ErrorBoundary] render crash', error, componentStack);
    const message = error instanceof Error ? error.message : String(error);
    const stack = (componentStack ?? '').slice(0, LONGEST_STACK);
    const kept = { at: new Date().toISOString(), hash: location.hash, message, stack };
    this.props.store.set(LAST_ERROR, JSON.stringify(kept));
  }

  override componentDidUpdate({ resetKey }: ErrorBoundaryProps) {
    if (this.state.isBroken && resetKey !== this.props.resetKey) this.forget();
  }

  readonly forget = () => this.setState({ isBroken: false });

  override render() {
    const { children, onHome } = this.props;
    if (!this.state.isBroken) return children;
    const goHome = () => {
      this.forget();
      onHome();
    };
    return (
      <section className="broken" role="alert" lang="en" dir="ltr">
        <TriangleAlert />
        <h1>Something went wrong</h1>
        <p>The screen could not be shown. Your held bills are safe.</p>
        <footer>
          <Button kind="outline" onClick={goHome}>
            Home
          </Button>
          <Button kind="next" onClick={() => location.reload()}>
            Reload
          </Button>
        </footer>
      </section>
    );
  }
}
