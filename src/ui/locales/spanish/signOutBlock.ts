export const signOutBlock = {
  title: 'Aún hay cuentas abiertas',
  text: 'Tiene {count} cuentas en espera. Complételas o cierre sesión: se quedan aquí para el próximo cajero de la tienda.',
  textOne: 'Tiene 1 cuenta en espera. Complétela o cierre sesión: se queda aquí para el próximo cajero de la tienda.',
  open: 'Abrir cuentas en espera',
  otherBusiness: 'Algunas están en otro negocio de esta cuenta. Cambie de negocio para verlas.',
};
