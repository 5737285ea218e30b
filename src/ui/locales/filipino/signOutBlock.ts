export const signOutBlock = {
  title: 'Ayusin muna ang mga naka-hold na bill',
  text: 'Mayroon kang {count} na naka-hold na bill. Tapusin o tanggalin ang mga ito bago mag-log out.',
  textOne: 'Mayroon kang 1 naka-hold na bill. Tapusin o tanggalin ito bago mag-log out.',
  open: 'Buksan ang mga naka-hold na bill',
  otherBusiness: 'Nasa ibang negosyo ng account na ito ang ilan sa mga ito. Lumipat ng negosyo para makita ang mga ito.',
};
