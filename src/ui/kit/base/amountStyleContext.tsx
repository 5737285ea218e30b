import { createContext, use } from 'react';
import type { AmountStyle } from './amountStyle.ts';

export const AmountStyleContext = createContext<AmountStyle>({ decimals: 2, point: '.' });
export const useAmountStyle = (): AmountStyle => use(AmountStyleContext);
