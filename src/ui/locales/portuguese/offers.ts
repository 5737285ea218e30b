export const offers = {
  title: 'Ofertas no WhatsApp',
  sendOfferButton: 'Enviar oferta no WhatsApp',

  // Message
  templateLabel: 'Modelo',
  template: {
    birthday: 'Aniversário',
    festival: 'Festas',
    newItems: 'Novidades',
    custom: 'Personalizado',
  },
  text: {
    birthday: {
      personal: 'Feliz aniversário, {name}! 🎂 10% de desconto na {shop} até {date}.\n{link}',
    },
    festival: {
      personal: 'Olá {name}, boas festas da {shop}! 🎉 Aproveite as nossas ofertas especiais até {date}.\n{link}',
      general: 'Boas festas da {shop}! 🎉 Aproveite as nossas ofertas especiais até {date}.\n{link}',
    },
    newItems: {
      personal: 'Olá {name}, há novidades na {shop}! ✨ Venha experimentar antes de {date}.\n{link}',
      general: 'Há novidades na {shop}! ✨ Venha experimentar antes de {date}.\n{link}',
    },
  },
  personalLabel: 'Mensagem para um cliente (com nome)',
  generalLabel: 'Mensagem para partilhar (sem nome)',
  placeholdersHint: 'Pode usar {name}, {shop}, {date} e {link}.',
  validTill: 'Oferta válida até',
  addStoreLink: 'Adicionar a ligação da minha loja',
  preview: 'Pré-visualização',
  emptyText: 'Escreva primeiro uma mensagem.',
  tooLong: 'A mensagem é demasiado longa ({count} de {max} caracteres). Encurte-a.',
  generalHasName: 'A mensagem para partilhar vai para muitas pessoas, por isso não pode usar {name}. Retire {name}.',

  // To many at once
  share: 'Partilhar no WhatsApp',
  shareHint:
    'Você escolhe conversas, uma lista de difusão, um grupo ou o seu Estado dentro do WhatsApp. É você que carrega em enviar.',
  birthdayNoShare: 'As ofertas de aniversário vão para um cliente de cada vez – use Aniversários de hoje abaixo.',

  // To one customer
  sendToOne: 'Enviar a um cliente',
  selectedCustomer: 'Cliente selecionado',
  clearSelected: 'Mostrar todos',
  search: 'Procurar…',
  filterAll: 'Todos com telefone',
  filterBirthdays: 'Aniversários de hoje 🎂',
  counts: '{withPhone} com telefone · {skipped} ignorados (sem telefone)',
  countsOptedOut: '{count} desligaram o WhatsApp',
  loadMore: 'Mostrar mais',
  send: 'Enviar ▸',
  skipped: 'ignorado',
  optedOut: 'desligou o WhatsApp',
  noPhone: '(sem telefone)',
  openedAt: 'aberto {time}',
  openedNote: '"Aberto" só significa que o WhatsApp foi aberto, não que a mensagem foi enviada.',
  openWhatsApp: 'Abrir WhatsApp',
  popupBlocked: 'O navegador bloqueou o novo separador. Toque na ligação para abrir o WhatsApp:',

  // Nobody in the list
  emptyNoPhone: 'Ainda não há clientes com número de telefone.',
  addCustomer: 'Adicionar cliente',
  emptyBirthdays: 'Hoje não há aniversários.',
  emptySearch: 'Nenhum cliente corresponde à pesquisa.',
  offline: 'Sem internet. A lista de clientes precisa de internet; Partilhar no WhatsApp continua a funcionar.',
  error: 'Não foi possível carregar os clientes. Tente novamente.',
  retry: 'Tentar novamente',
};
