export const signOutBlock = {
  title: 'Des notes sont encore ouvertes',
  text: 'Vous avez {count} notes en attente. Terminez-les ou déconnectez-vous : elles restent ici pour le prochain caissier du magasin.',
  textOne: 'Vous avez 1 note en attente. Terminez-la ou déconnectez-vous : elle reste ici pour le prochain caissier du magasin.',
  open: 'Ouvrir les notes en attente',
  otherBusiness: 'Certaines sont dans un autre commerce de ce compte. Changez de commerce pour les voir.',
};
