/** What a category or a product without a picture can be painted in: kept by these names, which every page knows as colours. */
export const COLOUR_CHOICES = ['grey', 'red', 'pink', 'orange', 'yellow', 'green', 'skyblue', 'purple'] as const;

export type GoodsColour = (typeof COLOUR_CHOICES)[number];

export const DEFAULT_COLOUR: GoodsColour = 'green';
