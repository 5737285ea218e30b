export const dueReminder = {
  // Message
  title: 'Recordatorio de pago',
  greeting: 'Hola {name},',
  greetingNoName: 'Hola,',
  billIntro: 'Le recordamos amablemente que tiene un pago pendiente en su factura.',
  ledgerIntro: 'Le recordamos amablemente su saldo pendiente.',
  billNo: 'N.º de factura: {value}',
  invoiceNo: 'N.º de factura fiscal: {value}',
  date: 'Fecha: {value}',
  total: 'Total: {value}',
  paid: 'Pagado: {value}',
  due: 'Pendiente: {value}',
  balance: 'Saldo pendiente: {value}',
  asOf: 'A fecha de: {value}',
  payBy: 'Por favor, pague antes del: {value}',
  howToPay: 'Cómo pagar: en la tienda en efectivo, UPI o tarjeta. Responda a este mensaje si tiene alguna pregunta.',
  howToPayWithoutUpi: 'Cómo pagar: en la tienda en efectivo o con tarjeta. Responda a este mensaje si tiene alguna pregunta.',
  pdfBill: 'Adjuntamos su factura en PDF.',
  pdfStatement: 'Adjuntamos su estado de cuenta en PDF.',
  thanks: '¡Gracias!',

  // Sheet
  sendReminder: 'Enviar recordatorio',
  sheetTitle: 'Recordatorio de pago',
  sheetTo: 'Para {name} · +{phone}',
  preparingPdf: 'Preparando el PDF…',
  pdfReady: 'PDF listo: {name}',
  pdfFailed: 'No se pudo hacer el PDF. Puede enviar el recordatorio sin él.',
  openChat: 'Abrir chat de WhatsApp',
  chatHint:
    'Abrir chat de WhatsApp descarga el PDF y abre el chat de este cliente con el mensaje. En WhatsApp toque 📎 (Adjuntar) → Documento y elija el PDF descargado.',
  chatHintNoPdf: 'Abrir chat de WhatsApp abre el chat de este cliente con el mensaje.',
  invalidMobile: 'Este número de móvil no sirve en WhatsApp. Revise el código de país y el número en los datos del cliente.',
  stepMessage: '1. Enviar mensaje',
  stepPdf: '2. Enviar PDF',
  twoStepHint:
    'WhatsApp pierde el mensaje cuando se comparte con un archivo. Toque 1 para abrir el chat de este cliente con el mensaje y envíelo; luego vuelva y toque 2 para enviar el PDF.',

  // No screen asks for these yet
  shareWithPdf: 'Compartir con PDF',
  shareHint: 'Elija WhatsApp y luego este cliente para enviar el PDF.',
};
