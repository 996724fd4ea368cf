export { signedNumber } from '../data/numbers';
