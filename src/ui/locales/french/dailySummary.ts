export const dailySummary = {
  title: "Hier en un coup d'œil",
  featureName: "Résumé quotidien de l'activité",
  firstDay: 'Votre premier résumé arrive demain matin.',
  updated: 'Mis à jour le {date}',
  offline: "Pas d'internet. Voici le dernier résumé.",
  error: 'Impossible de charger le résumé. Réessayez.',
  retry: 'Réessayer',
};
