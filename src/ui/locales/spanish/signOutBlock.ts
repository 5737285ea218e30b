export const signOutBlock = {
  title: 'Cierre primero las cuentas en espera',
  text: 'Tiene {count} cuentas en espera. Complételas o elimínelas antes de cerrar sesión.',
  textOne: 'Tiene 1 cuenta en espera. Complétela o elimínela antes de cerrar sesión.',
  open: 'Abrir cuentas en espera',
  otherBusiness: 'Algunas están en otro negocio de esta cuenta. Cambie de negocio para verlas.',
};
