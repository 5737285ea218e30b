/**
 * Indonesian wording for signing out with held bills; exactly 1 uses textOne, and both texts
 * promise the bills stay here.
 */
export const signOutBlock = {
  title: 'Masih ada tagihan terbuka',
  text: 'Anda punya {count} tagihan ditahan. Selesaikan, atau keluar: tagihan itu tetap di sini untuk kasir toko berikutnya.',
  textOne: 'Anda punya 1 tagihan ditahan. Selesaikan, atau keluar: tagihan itu tetap di sini untuk kasir toko berikutnya.',
  open: 'Buka tagihan ditahan',
  otherBusiness: 'Sebagian ada di bisnis lain pada akun ini. Ganti bisnis untuk melihatnya.',
};
