export const signOutBlock = {
  title: "Traitez d'abord les notes en attente",
  text: 'Vous avez {count} notes en attente. Terminez-les ou supprimez-les avant de vous déconnecter.',
  textOne: 'Vous avez 1 note en attente. Terminez-la ou supprimez-la avant de vous déconnecter.',
  open: 'Ouvrir les notes en attente',
  otherBusiness: 'Certaines sont dans un autre commerce de ce compte. Changez de commerce pour les voir.',
};
