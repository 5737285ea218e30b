export const signOutBlock = {
  title: 'Feche primeiro as contas em espera',
  text: 'Você tem {count} contas em espera. Finalize-as ou exclua-as antes de sair.',
  textOne: 'Você tem 1 conta em espera. Finalize-a ou exclua-a antes de sair.',
  open: 'Abrir contas em espera',
  otherBusiness: 'Algumas estão em outro negócio desta conta. Troque de negócio para vê-las.',
};
