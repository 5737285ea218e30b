// Windows of the same program share one sign-in. When it ends in one, the others must not go on selling.

export interface SignOutNews {
  announceSignOut(): void;
  /** Somebody signed out in another window. */
  onSignedOutElsewhere(heard: () => void): () => void;
}
