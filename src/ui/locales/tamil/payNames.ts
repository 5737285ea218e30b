export const payNames = {
  cash: 'ரொக்கம்',
  credit: 'கடன்',
  online: 'ஆன்லைன் கட்டணம்',
};
