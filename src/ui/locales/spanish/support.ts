export const support = {
  title: 'Ayuda y soporte',
  subtitle: '¿Preguntas sobre facturación, impresoras o su plan? Estamos para ayudarle.',
  userGuide: 'Guía del usuario',
  userGuideText: 'Ayuda paso a paso para cada pantalla.',
  whatsappButton: 'Soporte por WhatsApp',
  whatsappHint: 'Abre WhatsApp con los datos de su tienda ya escritos. Pulse Enviar en WhatsApp.',

  // Call back
  callBackTitle: 'Pedir una llamada',
  callBackText: 'Deje su número y le llamaremos.',
  callBackButton: 'Pedir una llamada',
  callBackAskOwner: 'Solo el dueño puede pedir que lo llamemos.',
  requestSent: 'Solicitud enviada. Le llamaremos {bestTime}.',
  alreadyOpen: 'Ya tenemos su solicitud. Le llamaremos pronto.',
  called: 'Llamamos el {date}.',
  closed: 'Su última solicitud se cerró el {date}.',
  notSetUp: 'La llamada aún no está disponible. Use el soporte por WhatsApp.',
  sendFailed: 'No se envió. Revise su internet e inténtelo de nuevo.',
  loadFailed: 'No se pudo cargar su solicitud de llamada.',
  retry: 'Reintentar',

  // Inside "We'll call you …"
  time: {
    morning: 'por la mañana',
    afternoon: 'por la tarde',
    evening: 'al final de la tarde',
    anytime: 'en cualquier momento',
  },

  // Form
  form: {
    name: 'Su nombre',
    phone: 'Número de teléfono',
    bestTime: 'Mejor hora para llamar',
    topic: 'Tema',
    note: 'Nota (opcional)',
    send: 'Enviar solicitud',
    sending: 'Enviando…',
    cancel: 'Cancelar',
    nameError: 'Escriba su nombre (de 2 a 60 caracteres).',
    phoneError: 'Escriba un número de teléfono de 6 a 15 dígitos.',
    noteError: 'La nota puede tener como máximo 300 caracteres.',
  },
  timeChoice: {
    morning: 'Mañana (9 – 12 h)',
    afternoon: 'Tarde (12 – 16 h)',
    evening: 'Final de la tarde (16 – 20 h)',
    anytime: 'En cualquier momento',
  },
  topic: {
    billing: 'Facturación',
    printer: 'Impresora',
    items: 'Artículos',
    reports: 'Informes',
    onlineOrders: 'Pedidos en línea',
    plan: 'Plan y pago',
    other: 'Otra cosa',
  },
};
