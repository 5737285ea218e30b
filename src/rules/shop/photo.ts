const NO_PHOTO = 'no_main_product'; // part of the URL of the server's placeholder picture

/** The URL of a product's photo; empty without one. */
export const photoOf = (photo: unknown): string => (typeof photo === 'string' && !photo.includes(NO_PHOTO) ? photo : '');
