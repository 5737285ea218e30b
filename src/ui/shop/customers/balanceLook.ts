/** Below 0 the customer owes the shop. That is red on every screen, or the same debt would seem to mean two things. */
export const balanceLook = (balance: number) => (balance < 0 ? 'bad' : 'rec');
