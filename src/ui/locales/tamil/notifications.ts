export const notifications = {
  title: 'அறிவிப்புகள்',
  none: 'புதிய அறிவிப்புகள் இல்லை',
};
