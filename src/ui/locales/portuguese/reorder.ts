export const reorder = {
  title: 'Lista inteligente de compras',
  subtitle: 'O que comprar antes que acabe, com base nos últimos {days} dias de vendas.',

  // List
  colItem: 'Artigo',
  colStock: 'Em stock',
  colPerDay: 'Vende / dia',
  colLasts: 'Dura',
  colBuy: 'Comprar',
  colCost: 'Custo est.',
  total: 'Total',
  lastsDays: '{n} dias',
  lastsOneDay: '1 dia',
  lastsNone: '—',
  notEnoughSalesTag: 'Poucas vendas',

  // Why an item is on it
  why: 'Porquê?',
  whyLow:
    'Vende cerca de {perDay} por dia. Os {stock} que restam duram cerca de {days} dias. Compre {buy} para cobrir {total} dias ({lead} para chegar + {cover} + {safety} extra).',
  whyLowNoDays:
    'Vende cerca de {perDay} por dia. Compre {buy} para cobrir {total} dias ({lead} para chegar + {cover} + {safety} extra).',
  whyNoSales:
    'Sem vendas nos últimos {window} dias, mas o stock ({stock}) está no nível de alerta {alert} ou abaixo. Compre {buy} para voltar a 2 × o nível de alerta.',
  whyNotEnough:
    'Vendido só {count} vezes nos últimos {window} dias, por isso é uma estimativa aproximada. O stock ({stock}) está baixo. Compre {buy}.',

  // Around the list
  refresh: 'Atualizar',
  updated: 'Atualizado {time}',
  print: 'Imprimir',
  share: 'Partilhar no WhatsApp',
  shareTitle: 'Lista de compras',
  nothing: 'Stock em ordem. Nada para comprar hoje.',
  littleHistory: 'Ainda há poucas vendas. A lista melhora após 2–4 semanas de contas.',
  limits: 'Não considera dias sem stock, épocas, tamanhos de embalagem nem validades.',
  stockOff: 'Ative o controlo de stock para ter uma lista de compras.',
  openSettings: 'Abrir definições',
  offline: 'Sem internet. A lista de compras precisa de internet; ligue-se e tente novamente.',
  error: 'Não foi possível carregar a lista de compras. Tente novamente.',
  retry: 'Tentar novamente',

  // Reorder settings
  settings: 'Definições',
  settingsTitle: 'Definições de compra',
  windowDays: 'Vendas a considerar',
  windowOption: 'Últimos {n} dias',
  leadDays: 'Dias para a mercadoria chegar',
  coverDays: 'Dias a cobrir com a compra',
  safetyDays: 'Dias extra (segurança)',
  save: 'Guardar',
  cancel: 'Cancelar',
  saved: 'Definições de compra guardadas.',
  badWindow: 'O período de vendas deve ser 14, 28 ou 56 dias.',
  badLead: 'Os dias para chegar devem ser de 0 a 30.',
  badCover: 'Os dias a cobrir devem ser de 1 a 60.',
  badSafety: 'Os dias extra devem ser de 0 a 14.',
};
