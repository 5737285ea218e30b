import { Banknote, Coins, CreditCard, Notebook, Smartphone, Wallet } from 'lucide-react';
import type { ReactElement } from 'react';
import { PAYMENT_TYPE_ID_CREDIT } from '../../../../rules/shop/billing/billBody.ts';
import { type MethodIcon, paymentMethodIcon } from './paymentMethods.ts';

const PICTURES: Readonly<Record<MethodIcon, ReactElement>> = {
  credit: <Notebook />,
  cash: <Banknote />,
  phone: <Smartphone />,
  card: <CreditCard />,
  online: <Wallet />,
  other: <Coins />,
};

export const methodPicture = (id: number, name: string): ReactElement =>
  PICTURES[paymentMethodIcon(name, id === PAYMENT_TYPE_ID_CREDIT)];
