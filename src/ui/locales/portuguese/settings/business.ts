export const businessSettings = {
  // Business profile and businesses
  editBusinessProfile: 'Editar Perfil do Negócio',
  businessName: 'Nome do Negócio',
  phone: 'Telefone',
  address: 'Morada',
  website: 'Site',
  taxGstNumber: 'Número fiscal',
  businessNameRequired: 'O nome do negócio é obrigatório',
  saveChanges: 'Guardar Alterações',
  businessUpdated: 'Perfil do negócio atualizado com sucesso',
  failedLoadBusiness: 'Falha ao carregar o perfil do negócio',
  failedUpdateBusiness: 'Falha ao atualizar o perfil do negócio',

  // No screen asks for these yet
  businessProfile: 'Perfil do negócio',
  loadingProfile: 'A carregar perfil...',
  profileUpdated: 'Perfil atualizado com sucesso',
  failedUpdateProfile: 'Falha ao atualizar o perfil',
  city: 'Cidade',
};
