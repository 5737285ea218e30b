export const dueReminder = {
  // Message
  title: 'Lembrete de pagamento',
  greeting: 'Olá {name},',
  greetingNoName: 'Olá,',
  billIntro: 'Este é um lembrete amigável de que há um pagamento pendente na sua conta.',
  ledgerIntro: 'Este é um lembrete amigável sobre o seu saldo pendente.',
  billNo: 'N.º da conta: {value}',
  invoiceNo: 'N.º da fatura: {value}',
  date: 'Data: {value}',
  total: 'Total: {value}',
  paid: 'Pago: {value}',
  due: 'Em aberto: {value}',
  balance: 'Saldo em aberto: {value}',
  asOf: 'Em: {value}',
  payBy: 'Por favor, pague até: {value}',
  howToPay: 'Como pagar: na loja em dinheiro, UPI ou cartão. Responda a esta mensagem se tiver alguma dúvida.',
  howToPayWithoutUpi: 'Como pagar: na loja em dinheiro ou com cartão. Responda a esta mensagem se tiver alguma dúvida.',
  pdfBill: 'A sua conta segue em anexo em PDF.',
  pdfStatement: 'O seu extrato segue em anexo em PDF.',
  thanks: 'Obrigado!',

  // Sheet
  sendReminder: 'Enviar lembrete',
  sheetTitle: 'Lembrete de pagamento',
  sheetTo: 'Para {name} · +{phone}',
  preparingPdf: 'A preparar o PDF…',
  pdfReady: 'PDF pronto: {name}',
  pdfFailed: 'Não foi possível criar o PDF. Pode enviar o lembrete sem ele.',
  openChat: 'Abrir conversa do WhatsApp',
  chatHint:
    'Abrir conversa do WhatsApp descarrega o PDF e abre a conversa deste cliente com a mensagem. No WhatsApp toque em 📎 (Anexar) → Documento e escolha o PDF descarregado.',
  chatHintNoPdf: 'Abrir conversa do WhatsApp abre a conversa deste cliente com a mensagem.',
  invalidMobile:
    'Este número de telemóvel não pode ser usado no WhatsApp. Verifique o indicativo e o número nos dados do cliente.',
  stepMessage: '1. Enviar mensagem',
  stepPdf: '2. Enviar PDF',
  twoStepHint:
    'O WhatsApp perde a mensagem quando é partilhada com um ficheiro. Toque em 1 para abrir a conversa deste cliente com a mensagem e envie-a; depois volte e toque em 2 para enviar o PDF.',

  // No screen asks for these yet
  shareWithPdf: 'Partilhar com PDF',
  shareHint: 'Escolha o WhatsApp e depois este cliente para enviar o PDF.',
};
