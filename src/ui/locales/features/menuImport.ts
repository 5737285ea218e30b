// Reading a printed menu from a photo; the import from a file has its texts in the dictionary.

import { featureText } from '../featureText.ts';

export const menuImport = {
  // What can be read
  ocrFeature: 'Menu import from photo (English menus)',
  ocrPhotoHint: 'Photo (JPG, PNG, WebP) or PDF of a printed menu, up to {max} MB.',
  ocrBestWith: 'Works best with printed menus in English (and Arabic). Hindi, Tamil and other Indian scripts are not read yet.',
  ocrHonest:
    'Check every row before saving. Printed menus: about 8 in 10 rows right. Handwriting and dark or curved photos are worse. Tamil, Hindi and other Indian scripts are not read.',
  ocrSheetTitle: 'Excel or CSV file',
  ocrSheetHint: 'The most accurate way. Use the template below.',
  ocrUseExcel: 'Import from Excel instead',

  // While it reads
  ocrPreparing: 'Preparing the photo…',
  ocrWaiting: 'Waiting in line ({n} ahead)…',
  ocrReadingPage: 'Reading your menu… page {page} of {pages}',
  ocrCancel: 'Cancel',

  // What came of it
  ocrPagesPartial: 'Only the first {pagesRead} of {pagesTotal} pages were read.',
  ocrLowConfidence: '{count} rows were hard to read. Check the rows with a low Read %.',
  ocrNothingFound: "We couldn't read items from this photo. Try a clearer, straight, well-lit photo.",
  ocrTryAnother: 'Try another photo',
  ocrTryAgain: 'Please try again.',

  // Refusals; a server may leave out the figure
  ocrWrongType: "This file type can't be read. Use a photo (JPG, PNG, WebP), PDF, Excel (.xlsx) or CSV.",
  ocrTooLarge: 'This file is too big (max {max} MB).',
  ocrTooManyPages: 'This PDF has too many pages. Up to {max} pages can be read. Split it and try again.',
  ocrTooManyPagesNoMax: 'This PDF has too many pages. Split it and try again.',
  ocrDailyLimit: "You've used today's {limit} photo imports. Try again tomorrow.",
  ocrDailyLimitNoMax: "You've used today's photo imports. Try again tomorrow.",
  ocrTimeout: 'Reading took too long. Try a smaller file or fewer pages.',
  ocrBusy: 'Photo reading is busy right now. Try again in a few minutes, or import from Excel.',
  ocrUnavailable: 'Photo reading is not available right now. Please import from Excel.',
};

export const menuImportText = featureText('menuImport', menuImport);
