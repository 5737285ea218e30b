export const dailySummary = {
  title: 'O dia de ontem num relance',
  featureName: 'Resumo diário do negócio',
  firstDay: 'O seu primeiro resumo chega amanhã de manhã.',
  updated: 'Atualizado {date}',
  offline: 'Sem internet. A mostrar o último resumo.',
  error: 'Não foi possível carregar o resumo. Tente novamente.',
  retry: 'Tentar novamente',
};
