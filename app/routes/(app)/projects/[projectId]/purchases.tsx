export { PurchasesScreen as default } from '../../../../work/purchases/screen'
