// A screen that can't be drawn takes only itself away: the way to all others stays, and what broke is kept for whoever looks into it. The
// texts are fixed: what translates them may be what broke.

import { TriangleAlert } from 'lucide-react';
import { Component, type ErrorInfo, type ReactNode } from 'react';
import type { PageStore } from '../base/pageStore.ts';
import { Button } from '../kit/buttons/Button.tsx';

export interface ErrorBoundaryProps {
  /** Another one: another screen, which gets its own chance. */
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
