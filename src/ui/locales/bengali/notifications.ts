export const notifications = {
  title: 'বিজ্ঞপ্তি',
  none: 'নতুন কোনো বিজ্ঞপ্তি নেই',
};
