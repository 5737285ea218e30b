import type { ChoiceLists } from '../choiceLists.ts';
import type { PhotoField } from '../packet/packetFields.ts';
import type { ProductValues } from '../productValues.ts';

/** What every card of the form is given. */
export interface CardProps {
  readonly values: ProductValues;
  readonly lists: ChoiceLists;
  readonly fill: (answers: Partial<ProductValues>) => void;
  /** By the server's name of a field. */
  readonly isWrong: (field: string) => boolean;
  /** To be looked at again, because a photo has filled it in. */
  readonly markOf: (field: PhotoField) => string | null;
}
