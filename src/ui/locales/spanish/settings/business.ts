export const businessSettings = {
  // Business profile and businesses
  editBusinessProfile: 'Editar perfil del negocio',
  businessName: 'Nombre del negocio',
  phone: 'Teléfono',
  address: 'Dirección',
  website: 'Sitio web',
  taxGstNumber: 'Número fiscal',
  businessNameRequired: 'El nombre del negocio es obligatorio',
  saveChanges: 'Guardar cambios',
  businessUpdated: 'Perfil del negocio actualizado correctamente',
  failedLoadBusiness: 'Error al cargar el perfil del negocio',
  failedUpdateBusiness: 'Error al actualizar el perfil del negocio',

  // No screen asks for these yet
  businessProfile: 'Perfil del negocio',
  loadingProfile: 'Cargando perfil...',
  profileUpdated: 'Perfil actualizado correctamente',
  failedUpdateProfile: 'Error al actualizar el perfil',
  city: 'Ciudad',
};
