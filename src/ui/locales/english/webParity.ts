// The favourites page of the sales screen, and the export of receipts.

export const webParity = {
  salesPages: 'Sales pages',
  favourites: 'Favourites',
  pageFavourites: 'Page: Favourites',
  salesPageHint: 'Tap a tile, then tap where it goes.',
  salesPageMoving: 'Tap where "{name}" goes',
  salesPageLocal: 'The order is kept in this browser.',
  salesPageEmpty: 'Tap + to add items to Favourites',
  favouritesEmpty: 'No favourites yet',
  addToFavourites: 'Add to Favourites',
  done: 'Done',
  remove: 'Remove',
  moveEarlier: 'Move earlier',
  moveLater: 'Move later',
  searchItems: 'Search items',
  nothingToAdd: 'No more items to add.',
  salesPageSaved: 'Favourites page saved',
  salesPageLoadFailed: 'Items could not be loaded. Try again.',
  receiptsExport: 'Export',
  receiptsExporting: 'Exporting…',
  receiptsExported: 'Receipts exported',
  receiptsExportChips: 'Receipts exported. The Sales / Refund and payment filters are not applied to the Excel.',
  receiptsExportEmpty: 'No receipts to export.',
  receiptsExportFailed: 'Receipts could not be exported. Try again.',

  // No screen asks for these yet; the translations carry them too
  offlineTitle: 'No internet',
  offlineBody: 'Your bill stays on the screen. Connect to the internet and go on.',
  offlineSaleBlocked: 'No internet: this bill cannot be saved now. It stays on the screen; try again when you are back online.',
  backOnline: 'You are back online',
};
