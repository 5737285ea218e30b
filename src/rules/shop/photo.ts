const NO_PHOTO = 'no_main_product'; // the server's own picture for "none"

/** The address of a product's photo; empty when there is none to show. */
export const photoOf = (photo: unknown): string => (typeof photo === 'string' && !photo.includes(NO_PHOTO) ? photo : '');
