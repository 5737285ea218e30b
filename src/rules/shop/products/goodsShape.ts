// A product without a photo is drawn as a shape in its colour.

const SHAPES = ['square', 'square', 'circle', 'sun', 'hexagon'] as const;

export type GoodsShape = (typeof SHAPES)[number];

const NO_PHOTO = 'no_main_product'; // the server's own picture for "none"

export const goodsShapeOf = (photoShape: unknown): GoodsShape => SHAPES[Number(photoShape)] ?? 'circle';

/** Empty when there is none to show. */
export const photoOf = (photo: unknown): string => (typeof photo === 'string' && !photo.includes(NO_PHOTO) ? photo : '');
