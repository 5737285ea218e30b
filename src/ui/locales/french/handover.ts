export const handover = {
  title: 'Éléments non envoyés',
  switchMessage: '{business} : cet ordinateur contient des éléments qui ne sont pas encore envoyés.',
  signOutMessage: '{business} : ces éléments ne sont pas encore envoyés.',
  switchBlocked:
    "{count} éléments de ce commerce ne sont pas encore envoyés. Changez de commerce une fois l'envoi terminé. Ceux qui demandent votre attention se corrigent dans « {problems} ».",
  switchBlockedOne:
    "1 élément de ce commerce n'est pas encore envoyé. Changez de commerce une fois l'envoi terminé. S'il demande votre attention, corrigez-le dans « {problems} ».",
  signInAs: '{business} : pour envoyer ces éléments, connectez-vous avec le compte qui les a créés.',
  left: "Certains éléments n'ont pas été envoyés. Vérifiez Internet et réessayez, ou corrigez-les dans « {problems} ».",
  bills: 'Factures : {count}',
  cash: "Mouvements d'espèces : {count}",
  others: 'Autres éléments : {count}',
  thisBusiness: 'Ce commerce',
  anotherBusiness: 'Un autre commerce',
  uploadNow: 'Envoyer maintenant',
  tryAgain: 'Réessayer',
  export: 'Exporter',
  fixInSync: 'Corriger dans « {problems} »',
  discardContinue: 'Supprimer et continuer',
  discardSignOut: 'Supprimer et se déconnecter',
  confirmMessage:
    '{business} : ces éléments seront supprimés de cet ordinateur et ne seront jamais envoyés. Cette action est irréversible.',
  discard: 'Supprimer',
  exported: 'Une copie est enregistrée dans {file}',
  exportFailed: "La copie n'a pas pu être enregistrée. Rien n'a été supprimé.",
  working: 'Veuillez patienter…',
};
