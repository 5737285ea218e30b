import { Button } from '../../kit/keys/Button.tsx';
import { useAuth } from '../auth/AuthProvider.tsx';
import type { Business } from '../auth/businesses.ts';

export interface SelectBusinessScreenProps {
  readonly businesses: readonly Business[];
  /** The chosen one is at hand. */
  readonly onSelectionComplete: () => void;
}

export function SelectBusinessScreen({ businesses, onSelectionComplete }: SelectBusinessScreenProps) {
  const { handleSelectBusiness } = useAuth();
  return businesses.map((business) => (
    <Button key={business.businessId} onClick={() => handleSelectBusiness(business).then(onSelectionComplete)}>
      {business.businessName}
    </Button>
  ));
}
