export const settingsScreens = {
  // Saving
  saved: 'Guardado',
  saveFailed: 'No se pudo guardar. Inténtalo de nuevo.',
  viewOnly: 'Solo lectura. Necesitas permiso para editar ajustes y cambiarlos.',
  notReady:
    'El servidor de esta tienda aún no está actualizado, así que no se pueden guardar los ajustes de todo el negocio. Contacta a soporte.',
  saveTexts: 'Guardar textos',
  textsUnsaved: 'Tienes texto sin guardar. Pulsa "Guardar textos".',
  switchesSaveAtOnce: 'Los interruptores se guardan al instante. Los campos de texto necesitan "Guardar textos".',

  // Whose setting it is
  thisDeviceTitle: 'Este dispositivo',
  thisDeviceHelp: 'Guardado solo en este navegador. Cada dispositivo conserva su elección.',
  wholeBusinessTitle: 'Todo el negocio',
  wholeBusinessHelp: 'Guardado en línea: cada teléfono, tableta y el POS web.',
  wholeBusinessLocked: 'Solo los usuarios que pueden editar ajustes pueden cambiar la parte de todo el negocio.',

  // General settings
  cardMoneyDates: 'Dinero y fechas',
  cardReceiptPrefix: 'Prefijo del recibo',
  cardRoundOff: 'Redondeo de factura',
  cardNotification: 'Notificación',
  cardFeatures: 'Funciones',
  cardStock: 'Existencias',
  savePrefix: 'Guardar prefijo',

  // Receipt settings
  cardTitle: 'Título de la factura',
  cardLogo: 'Logotipo',
  logoHelp: 'Se imprime arriba en cada factura. Para subirlo o quitarlo se necesita internet.',
  logoUpload: 'Subir logotipo',
  logoRemove: 'Quitar logotipo',
  logoNone: 'Aún no hay logotipo',
  logoOffline: 'Estás sin conexión. Conéctate a internet para cambiar el logotipo.',
  logoUploaded: 'Logotipo guardado',
  logoRemoved: 'Logotipo quitado',
  cardBusiness: 'Datos del negocio',
  cardOrder: 'Pedido',
  cardCustomer: 'Datos del cliente',
  cardItems: 'En la factura',
  itemCode: 'Código del artículo',
  itemCodeHelp: 'Imprimir el código del artículo (SKU) debajo de cada artículo.',
  balanceAmount: 'Saldo pendiente',
  balanceAmountHelp: 'Imprimir al final de la factura lo que el cliente aún debe.',
  cardCashier: 'Cajero',
  cardFooter: 'Pie de página',
  termsTitle: 'Términos y condiciones',

  // Printers
  printerHint: 'El ancho del papel, las copias, la plantilla y la impresora se ajustan en Impresoras.',
  openPrinters: 'Abrir Impresoras',
  previewTitle: 'Vista previa',
  saveSpacing: 'Guardar espaciado',
  printerEndLines: 'Líneas adicionales al final',
  printerEndLinesHelp:
    'Líneas en blanco después de cada factura impresa desde este dispositivo (factura, reimpresión, Impresión de prueba), para que el papel se corte debajo del texto. Se suman a las líneas adicionales de Recibo.',
  contentHint: 'Lo que se imprime en la factura (logotipo, negocio, cliente, pie de página, términos) se ajusta en Recibo.',
  openReceipt: 'Abrir Recibo',

  // Sales screen and sale completed screen
  salesLayout: 'Diseño de ventas',
  salesLayoutHelp: 'Cuadrícula muestra fichas de artículos; Lista muestra la tabla de mostrador. Igual para toda la tienda.',
  sizeSmall: 'Pequeño',
  sizeMedium: 'Mediano',
  sizeLarge: 'Grande',
  design1: 'Clásico',
  design2: 'Elegante',
  design3: 'Portada oscura',
  design4: 'Celebración',
  design5: 'Panel dividido',
  changeDueToast: 'Aviso pequeño en la esquina',
  toastCorner: 'Posición del aviso',
  toastCornerHelp: 'Esquina de esta pantalla donde aparece el aviso del cambio.',

  // Compulsory codes of an item
  barcodeRequired: 'El código de barras es obligatorio.',
  skuRequired: 'El código SKU es obligatorio.',
  importColSku: 'Código SKU',
  importNeedBarcode: '{name}: El código de barras es obligatorio.',
  importNeedSku: '{name}: El código SKU es obligatorio.',
  importSkuTooLong: 'El código SKU de "{name}" tiene más de 12 caracteres.',
};
