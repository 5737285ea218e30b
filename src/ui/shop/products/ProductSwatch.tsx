import type { Product } from '../../../rules/shop/products/productRecord.ts';
import { nameInitials } from '../../base/nameInitials.ts';
import { GoodsPicture } from '../../kit/sell/GoodsPicture.tsx';
import './productCell.css';

const NO_COLOUR = '#e0e0e0';

/** The shape and colour of a product in a list, the same as on the billing screen. */
export function ProductSwatch({ product }: { readonly product: Product }) {
  return (
    <span className="img">
      <GoodsPicture shape={product.shape} colour={product.color ?? NO_COLOUR} letters={nameInitials(product.title)} />
    </span>
  );
}
