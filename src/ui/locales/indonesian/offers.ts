/**
 * Supplies the Indonesian wording for WhatsApp offers, covering the message templates, sharing
 * with many people and sending to one customer. The templates under text are filled by slot name,
 * and the \n before {link} puts the link on its own line. A shared message needs the general form,
 * which has no {name}; birthday has only personal, so code that looks up general must handle its
 * absence, and custom has no ready text at all.
 */
export const offers = {
  title: 'Promo WhatsApp',
  sendOfferButton: 'Kirim promo di WhatsApp',

  // Message
  templateLabel: 'Template',
  template: {
    birthday: 'Ulang tahun',
    festival: 'Hari raya',
    newItems: 'Item baru',
    custom: 'Tulis sendiri',
  },
  text: {
    birthday: {
      personal: 'Selamat ulang tahun {name}! 🎂 Dapatkan diskon 10% di {shop} sampai {date}.\n{link}',
    },
    festival: {
      personal: 'Halo {name}, selamat hari raya dari {shop}! 🎉 Nikmati promo spesial kami sampai {date}.\n{link}',
      general: 'Selamat hari raya dari {shop}! 🎉 Nikmati promo spesial kami sampai {date}.\n{link}',
    },
    newItems: {
      personal: 'Halo {name}, ada item baru di {shop}! ✨ Yuk coba sebelum {date}.\n{link}',
      general: 'Ada item baru di {shop}! ✨ Yuk coba sebelum {date}.\n{link}',
    },
  },
  personalLabel: 'Pesan untuk satu pelanggan (dengan nama)',
  generalLabel: 'Pesan untuk dibagikan (tanpa nama)',
  placeholdersHint: 'Anda bisa memakai {name}, {shop}, {date}, dan {link}.',
  validTill: 'Promo berlaku sampai',
  addStoreLink: 'Tambahkan tautan toko saya',
  preview: 'Pratinjau',
  emptyText: 'Ketik pesannya dulu.',
  tooLong: 'Pesan terlalu panjang ({count} dari {max} karakter). Persingkat pesannya.',
  generalHasName: 'Pesan yang dibagikan dikirim ke banyak orang, jadi tidak bisa memakai {name}. Hapus {name}.',

  // To many at once
  share: 'Bagikan di WhatsApp',
  shareHint: 'Anda memilih chat, daftar siaran, grup, atau Status di WhatsApp. Anda sendiri yang menekan kirim.',
  birthdayNoShare: 'Promo ulang tahun dikirim ke satu pelanggan setiap kali – gunakan "Ulang tahun hari ini" di bawah.',

  // To one customer
  sendToOne: 'Kirim ke satu pelanggan',
  selectedCustomer: 'Pelanggan terpilih',
  clearSelected: 'Tampilkan semua',
  search: 'Cari…',
  filterAll: 'Semua yang ada teleponnya',
  filterBirthdays: 'Ulang tahun hari ini 🎂',
  counts: '{withPhone} ada telepon · {skipped} dilewati (tanpa telepon)',
  countsOptedOut: '{count} mematikan WhatsApp',
  loadMore: 'Tampilkan lebih banyak',
  send: 'Kirim ▸',
  skipped: 'dilewati',
  optedOut: 'mematikan WhatsApp',
  noPhone: '(tanpa telepon)',
  openedAt: 'dibuka {time}',
  openedNote: '"Dibuka" hanya berarti WhatsApp sudah dibuka, bukan berarti pesan sudah terkirim.',
  openWhatsApp: 'Buka WhatsApp',
  popupBlocked: 'Browser Anda memblokir tab baru. Ketuk tautan untuk membuka WhatsApp:',

  // Nobody in the list
  emptyNoPhone: 'Belum ada pelanggan dengan nomor telepon.',
  addCustomer: 'Tambah pelanggan',
  emptyBirthdays: 'Tidak ada yang ulang tahun hari ini.',
  emptySearch: 'Tidak ada pelanggan yang cocok dengan pencarian Anda.',
  offline: 'Tidak ada internet. Daftar pelanggan perlu internet; "Bagikan di WhatsApp" tetap bisa dipakai.',
  error: 'Pelanggan tidak dapat dimuat. Coba lagi.',
  retry: 'Coba lagi',
};
