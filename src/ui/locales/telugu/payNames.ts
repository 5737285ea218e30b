export const payNames = {
  cash: 'నగదు',
  credit: 'క్రెడిట్',
  online: 'ఆన్‌లైన్ చెల్లింపు',
};
