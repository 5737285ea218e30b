/**
 * Supplies the Gujarati wording for a help screen that offers a user guide, WhatsApp support and a
 * call-back request form. The time and timeChoice maps share the same four keys but are not
 * interchangeable: time holds words that fit inside the {bestTime} slot of requestSent, so morning
 * gives "અમે તમને સવારે કૉલ કરીશું", while timeChoice holds labels with hours for choosing.
 * Likewise form.topic is the field label and the outer topic map holds the choices. The form
 * errors state fixed limits (name 2 to 60 characters, phone 6 to 15 digits, note up to 300), which
 * validation must match.
 */
export const support = {
  title: 'મદદ અને સપોર્ટ',
  subtitle: 'બિલિંગ, પ્રિન્ટર કે તમારા પ્લાન વિશે પ્રશ્ન છે? અમે મદદ કરવા હાજર છીએ.',
  userGuide: 'યુઝર ગાઇડ',
  userGuideText: 'દરેક સ્ક્રીન માટે પગલે પગલે મદદ.',
  whatsappButton: 'WhatsApp સપોર્ટ',
  whatsappHint: 'તમારી દુકાનની વિગતો સાથે WhatsApp ખૂલશે. WhatsApp માં Send દબાવો.',

  // Call back
  callBackTitle: 'કૉલની વિનંતી',
  callBackText: 'તમારો નંબર આપો, અમે તમને કૉલ કરીશું.',
  callBackButton: 'કૉલની વિનંતી કરો',
  callBackAskOwner: 'ફક્ત માલિક જ કૉલની વિનંતી કરી શકે છે.',
  requestSent: 'વિનંતી મોકલાઈ. અમે તમને {bestTime} કૉલ કરીશું.',
  alreadyOpen: 'તમારી વિનંતી અમને મળી ગઈ છે. અમે તમને જલદી કૉલ કરીશું.',
  called: '{date} ના રોજ કૉલ કર્યો.',
  closed: 'તમારી છેલ્લી વિનંતી {date} ના રોજ બંધ થઈ.',
  notSetUp: 'કૉલની વિનંતી હજી ઉપલબ્ધ નથી. WhatsApp સપોર્ટ વાપરો.',
  sendFailed: 'મોકલાયું નહીં. ઇન્ટરનેટ તપાસીને ફરી પ્રયાસ કરો.',
  loadFailed: 'તમારી કૉલની વિનંતી લોડ થઈ શકી નહીં.',
  retry: 'ફરી પ્રયાસ કરો',

  // Inside "We'll call you …"
  time: {
    morning: 'સવારે',
    afternoon: 'બપોરે',
    evening: 'સાંજે',
    anytime: 'ગમે ત્યારે',
  },

  // Form
  form: {
    name: 'તમારું નામ',
    phone: 'ફોન નંબર',
    bestTime: 'ક્યારે કૉલ કરવો',
    topic: 'વિષય',
    note: 'નોંધ (વૈકલ્પિક)',
    send: 'વિનંતી મોકલો',
    sending: 'મોકલાઈ રહ્યું છે…',
    cancel: 'રદ કરો',
    nameError: 'તમારું નામ લખો (2 થી 60 અક્ષર).',
    phoneError: '6 થી 15 અંકનો ફોન નંબર લખો.',
    noteError: 'નોંધ વધુમાં વધુ 300 અક્ષરની હોઈ શકે.',
  },
  timeChoice: {
    morning: 'સવાર (9 – 12 વાગ્યે)',
    afternoon: 'બપોર (12 – 4 વાગ્યે)',
    evening: 'સાંજ (4 – 8 વાગ્યે)',
    anytime: 'ગમે ત્યારે',
  },
  topic: {
    billing: 'બિલિંગ',
    printer: 'પ્રિન્ટર',
    items: 'આઇટમ',
    reports: 'રિપોર્ટ',
    onlineOrders: 'ઑનલાઇન ઓર્ડર',
    plan: 'પ્લાન અને ચુકવણી',
    other: 'બીજું કંઈ',
  },
};
