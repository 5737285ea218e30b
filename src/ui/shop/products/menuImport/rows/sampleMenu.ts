// The table that a shop fills in. Spreadsheet programs misread its letters unless it begins with a byte order mark.

export const SAMPLE_MENU_FILE = 'menu-template.csv';

/** No cell may contain a comma. */
export const MENU_SAMPLE_CSV: readonly string[] = Object.freeze([
  'Category,Item,Price,Description,Barcode,Tax,Opening stock,SKU',
  'Starters,Lentil soup,3.500,Red lentils with lemon,,,,',
  'Starters,Vegetable samosa,2.250,Two pieces with mint chutney,,,,',
  'Starters,Garden salad,2.750,Cucumber tomato and herbs,,,,',
  'Main courses,Grilled chicken,8.900,Half a chicken with rice,,,,',
  'Main courses,Paneer in tomato sauce,7.500,Mild and creamy,,,,',
  'Main courses,Lamb biryani,9.750,Slow cooked with saffron,,,,',
  'Main courses,Fish of the day,10.500,Ask the kitchen,,,,',
  'Breads,Flatbread,0.750,Fresh from the oven,,,,',
  'Breads,Garlic bread,1.250,With butter and parsley,,,,',
  'Beverages,Masala tea,1.500,With milk and cardamom,,,,',
  'Beverages,Fresh lime soda,2.000,Sweet or salted,,,,',
  'Beverages,Bottled water 500 ml,0.500,Still,2000000000015,,48,',
  'Desserts,Rice pudding,2.500,With pistachios,,,,',
  'Desserts,Date cake,3.250,Warm with caramel,,,,',
  'Desserts,Ice cream,2.000,Two scoops,,,,',
]);

const MARK = '\ufeff';

export const sampleMenuUrl = (): string =>
  `data:text/csv;charset=utf-8,${encodeURIComponent(`${MARK}${MENU_SAMPLE_CSV.join('\r\n')}\r\n`)}`;
