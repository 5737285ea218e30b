export const settingsScreens = {
  // Saving
  saved: 'Salvo',
  saveFailed: 'Não foi possível salvar. Tente novamente.',
  viewOnly: 'Somente leitura. Você precisa de permissão para editar configurações e alterá-las.',
  notReady:
    'O servidor desta loja ainda não foi atualizado, por isso as configurações de todo o negócio não podem ser salvas. Fale com o suporte.',
  saveTexts: 'Salvar textos',
  textsUnsaved: 'Você tem texto não salvo. Toque em "Salvar textos".',
  switchesSaveAtOnce: 'As chaves salvam na hora. Os campos de texto precisam de "Salvar textos".',

  // Whose setting it is
  thisDeviceTitle: 'Este dispositivo',
  thisDeviceHelp: 'Salvo apenas neste navegador. Cada dispositivo mantém a sua escolha.',
  wholeBusinessTitle: 'Todo o negócio',
  wholeBusinessHelp: 'Salvo online: todos os celulares, tablets e o PDV web.',
  wholeBusinessLocked: 'Só usuários que podem editar configurações podem alterar a parte de todo o negócio.',

  // General settings
  cardMoneyDates: 'Dinheiro e datas',
  cardReceiptPrefix: 'Prefixo do nº do recibo',
  cardRoundOff: 'Arredondamento da conta',
  cardNotification: 'Notificação',
  cardFeatures: 'Recursos',
  cardStock: 'Estoque',
  savePrefix: 'Salvar prefixo',

  // Receipt settings
  cardTitle: 'Título da fatura',
  cardLogo: 'Logo',
  logoHelp: 'Impresso no topo de cada conta. Enviar ou remover precisa de internet.',
  logoUpload: 'Enviar logo',
  logoRemove: 'Remover logo',
  logoNone: 'Ainda não há logo',
  logoOffline: 'Você está offline. Conecte-se à internet para alterar o logo.',
  logoUploaded: 'Logo salvo',
  logoRemoved: 'Logo removido',
  cardBusiness: 'Dados do negócio',
  cardOrder: 'Pedido',
  cardCustomer: 'Dados do cliente',
  cardItems: 'Na fatura',
  itemCode: 'Código do item',
  itemCodeHelp: 'Imprimir o código do item (SKU) abaixo de cada item.',
  balanceAmount: 'Saldo a pagar',
  balanceAmountHelp: 'Imprimir no fim da conta o valor que o cliente ainda deve.',
  cardCashier: 'Caixa',
  cardFooter: 'Rodapé',
  termsTitle: 'Termos e condições',

  // Printers
  printerHint: 'Largura do papel, cópias, modelo e impressora são definidos em Impressoras.',
  openPrinters: 'Abrir Impressoras',
  previewTitle: 'Prévia',
  saveSpacing: 'Salvar espaçamento',
  printerEndLines: 'Linhas extras no final',
  printerEndLinesHelp:
    'Linhas em branco após cada conta impressa neste dispositivo (conta, reimpressão, Impressão de Teste), para o papel ser cortado abaixo do texto. Somam-se às linhas extras definidas em Recibo.',
  contentHint: 'O que é impresso na conta (logo, negócio, cliente, rodapé, termos) é definido em Recibo.',
  openReceipt: 'Abrir Recibo',

  // Sales screen and sale completed screen
  salesLayout: 'Layout de vendas',
  salesLayoutHelp: '"Blocos" mostra os itens em grade; "Mostrar em lista" mostra a tabela de balcão. Igual para toda a loja.',
  sizeSmall: 'Pequeno',
  sizeMedium: 'Médio',
  sizeLarge: 'Grande',
  design1: 'Clássico',
  design2: 'Elegante',
  design3: 'Destaque escuro',
  design4: 'Celebração',
  design5: 'Painel dividido',
  changeDueToast: 'Pequeno aviso no canto',
  toastCorner: 'Posição do aviso',
  toastCornerHelp: 'Canto desta tela onde aparece o aviso do troco.',

  // Compulsory codes of an item
  barcodeRequired: 'O código de barras é obrigatório.',
  skuRequired: 'O código SKU é obrigatório.',
  importColSku: 'Código SKU',
  importNeedBarcode: '{name}: O código de barras é obrigatório.',
  importNeedSku: '{name}: O código SKU é obrigatório.',
  importSkuTooLong: 'O código SKU de "{name}" tem mais de 12 caracteres.',
};
