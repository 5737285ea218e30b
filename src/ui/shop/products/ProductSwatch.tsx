import type { ProductRecord } from '../../../contracts/records.ts';
import { goodsShapeOf } from '../../../rules/shop/products/goodsShape.ts';
import { text } from '../../../rules/values.ts';
import { nameInitials } from '../../base/nameInitials.ts';
import { GoodsPicture } from '../../kit/sell/GoodsPicture.tsx';
import './productCell.css';

const NO_COLOUR = '#e0e0e0';

/** A product in a list: its shape and colour, as it lies on the billing screen. */
export function ProductSwatch({ product }: { readonly product: ProductRecord }) {
  return (
    <span className="img">
      <GoodsPicture
        shape={goodsShapeOf(product.photoShape)}
        colour={text(product.color) ?? NO_COLOUR}
        letters={nameInitials(text(product.title) ?? '')}
      />
    </span>
  );
}
