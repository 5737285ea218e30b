export const signOutBlock = {
  title: 'Ainda há contas abertas',
  text: 'Você tem {count} contas em espera. Finalize-as ou termine a sessão: elas ficam aqui para o próximo operador de caixa da loja.',
  textOne: 'Você tem 1 conta em espera. Finalize-a ou termine a sessão: ela fica aqui para o próximo operador de caixa da loja.',
  open: 'Abrir contas em espera',
  otherBusiness: 'Algumas estão em outro negócio desta conta. Troque de negócio para vê-las.',
};
