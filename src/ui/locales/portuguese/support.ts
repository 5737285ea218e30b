export const support = {
  title: 'Ajuda e suporte',
  subtitle: 'Dúvidas sobre faturação, impressoras ou o seu plano? Estamos aqui para ajudar.',
  userGuide: 'Guia do utilizador',
  userGuideText: 'Ajuda passo a passo para cada ecrã.',
  whatsappButton: 'Suporte por WhatsApp',
  whatsappHint: 'Abre o WhatsApp com os dados da loja já preenchidos. Prima Enviar no WhatsApp.',

  // Call back
  callBackTitle: 'Pedir uma chamada',
  callBackText: 'Deixe o seu número e nós ligamos.',
  callBackButton: 'Pedir uma chamada',
  callBackAskOwner: 'Só o dono pode pedir uma chamada.',
  requestSent: 'Pedido enviado. Vamos ligar-lhe {bestTime}.',
  alreadyOpen: 'Já temos o seu pedido. Ligamos em breve.',
  called: 'Ligámos em {date}.',
  closed: 'O seu último pedido foi fechado em {date}.',
  notSetUp: 'A chamada ainda não está disponível. Use o suporte por WhatsApp.',
  sendFailed: 'Não enviado. Verifique a internet e tente novamente.',
  loadFailed: 'Não foi possível carregar o seu pedido de chamada.',
  retry: 'Tentar novamente',

  // Inside "We'll call you …"
  time: {
    morning: 'de manhã',
    afternoon: 'à tarde',
    evening: 'ao fim da tarde',
    anytime: 'a qualquer hora',
  },

  // Form
  form: {
    name: 'O seu nome',
    phone: 'Número de telefone',
    bestTime: 'Melhor hora para ligar',
    topic: 'Assunto',
    note: 'Nota (opcional)',
    send: 'Enviar pedido',
    sending: 'A enviar…',
    cancel: 'Cancelar',
    nameError: 'Escreva o seu nome (2 a 60 caracteres).',
    phoneError: 'Escreva um número de telefone com 6 a 15 dígitos.',
    noteError: 'A nota pode ter no máximo 300 caracteres.',
  },
  timeChoice: {
    morning: 'Manhã (9h – 12h)',
    afternoon: 'Tarde (12h – 16h)',
    evening: 'Fim da tarde (16h – 20h)',
    anytime: 'A qualquer hora',
  },
  topic: {
    billing: 'Faturação',
    printer: 'Impressora',
    items: 'Artigos',
    reports: 'Relatórios',
    onlineOrders: 'Pedidos online',
    plan: 'Plano e pagamento',
    other: 'Outro assunto',
  },
};
