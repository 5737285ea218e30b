export const businessSettings = {
  // Business profile and businesses
  editBusinessProfile: "Modifier le profil de l'entreprise",
  businessName: "Nom de l'entreprise",
  phone: 'Téléphone',
  address: 'Adresse',
  website: 'Site web',
  taxGstNumber: 'Numéro de taxe / GST',
  businessNameRequired: "Le nom de l'entreprise est requis",
  saveChanges: 'Enregistrer les modifications',
  businessUpdated: "Profil de l'entreprise mis à jour avec succès",
  failedLoadBusiness: "Échec du chargement du profil de l'entreprise",
  failedUpdateBusiness: "Échec de la mise à jour du profil de l'entreprise",

  // No screen asks for these yet
  businessProfile: "Profil de l'entreprise",
  loadingProfile: 'Chargement du profil...',
  profileUpdated: 'Profil mis à jour avec succès',
  failedUpdateProfile: 'Échec de la mise à jour du profil',
  city: 'Ville',
};
