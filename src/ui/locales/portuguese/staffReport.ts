export const staffReport = {
  title: 'Relatório detalhado do pessoal',
  subtitle: 'Cada funcionário, dia a dia: faturas, tipos de pagamento, reembolsos e faturas anuladas.',

  // Choosing
  from: 'Desde',
  to: 'Até',
  employee: 'Funcionário',
  allStaff: 'Todo o pessoal',
  show: 'Mostrar',
  rangeBackwards: 'A data final é anterior à data inicial.',
  rangeTooLong: 'Escolha 92 dias ou menos.',

  // Columns
  date: 'Data',
  bills: 'Faturas',
  items: 'Itens',
  gross: 'Bruto',
  discount: 'Desconto',
  tax: 'Imposto',
  net: 'Líquido',
  avgBill: 'Fatura média',
  refunds: 'Reembolsos',
  refundAmount: 'Montante reembolsado',
  cancelled: 'Anuladas',
  total: 'Total',

  // Download, and what can go wrong
  download: 'Descarregar',
  downloadExcel: 'Excel',
  downloadPdf: 'PDF',
  exportFailed: 'Não foi possível descarregar o ficheiro. Tente novamente.',
  noBills: 'Sem faturas neste período.',
  offline: 'Sem internet. Este relatório precisa de internet; ligue-se e tente novamente.',
  error: 'Não foi possível carregar o relatório. Tente novamente.',
  retry: 'Tentar novamente',
};
