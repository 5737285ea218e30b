export const signOutBlock = {
  title: 'Bereskan tagihan ditahan dulu',
  text: 'Anda punya {count} tagihan ditahan. Selesaikan atau hapus sebelum Anda keluar.',
  textOne: 'Anda punya 1 tagihan ditahan. Selesaikan atau hapus sebelum Anda keluar.',
  open: 'Buka tagihan ditahan',
  otherBusiness: 'Sebagian ada di bisnis lain pada akun ini. Ganti bisnis untuk melihatnya.',
};
