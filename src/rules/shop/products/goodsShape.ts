// A product without a photo is drawn as a shape in its colour.

const SHAPES = ['square', 'square', 'circle', 'sun', 'hexagon'] as const;

export type GoodsShape = (typeof SHAPES)[number];

export const goodsShapeOf = (photoShape: unknown): GoodsShape => SHAPES[Number(photoShape)] ?? 'circle';
