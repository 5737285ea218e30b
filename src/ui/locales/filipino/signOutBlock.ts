export const signOutBlock = {
  title: 'May mga bill pang bukas',
  text: 'Mayroon kang {count} na naka-hold na bill. Tapusin ang mga ito, o mag-log out: mananatili ang mga ito rito para sa susunod na cashier ng tindahan.',
  textOne:
    'Mayroon kang 1 naka-hold na bill. Tapusin ito, o mag-log out: mananatili ito rito para sa susunod na cashier ng tindahan.',
  open: 'Buksan ang mga naka-hold na bill',
  otherBusiness: 'Nasa ibang negosyo ng account na ito ang ilan sa mga ito. Lumipat ng negosyo para makita ang mga ito.',
};
