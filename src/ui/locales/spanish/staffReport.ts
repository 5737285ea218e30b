export const staffReport = {
  title: 'Informe detallado del personal',
  subtitle: 'Cada empleado, día a día: facturas, tipos de pago, reembolsos y facturas anuladas.',

  // Choosing
  from: 'Desde',
  to: 'Hasta',
  employee: 'Empleado',
  allStaff: 'Todo el personal',
  show: 'Mostrar',
  rangeBackwards: 'La fecha final es anterior a la inicial.',
  rangeTooLong: 'Elija 92 días o menos.',

  // Columns
  date: 'Fecha',
  bills: 'Facturas',
  items: 'Artículos',
  gross: 'Bruto',
  discount: 'Descuento',
  tax: 'Impuesto',
  net: 'Neto',
  avgBill: 'Factura promedio',
  refunds: 'Reembolsos',
  refundAmount: 'Importe reembolsado',
  cancelled: 'Anuladas',
  total: 'Total',

  // Download, and what can go wrong
  download: 'Descargar',
  downloadExcel: 'Excel',
  downloadPdf: 'PDF',
  exportFailed: 'No se pudo descargar el archivo. Inténtelo de nuevo.',
  noBills: 'No hay facturas en este período.',
  offline: 'Sin internet. Este informe necesita internet; conéctese e inténtelo de nuevo.',
  error: 'No se pudo cargar el informe. Inténtelo de nuevo.',
  retry: 'Reintentar',
};
