export { ProjectPurchasesRoute as default } from '../../../../work/purchases/screen'
