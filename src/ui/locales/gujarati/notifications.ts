export const notifications = {
  title: 'સૂચનાઓ',
  none: 'કોઈ નવી સૂચના નથી',
};
