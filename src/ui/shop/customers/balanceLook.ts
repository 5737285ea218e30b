/** Below 0, the customer owes the shop: that is red wherever it stands, or one debt would read as two things. */
export const balanceLook = (balance: number) => (balance < 0 ? 'bad' : 'rec');
