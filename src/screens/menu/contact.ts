import { text } from '../../data/table/schema';
import { readSettings } from '../../data/table/settings';

const { groupNumber, accountName, accountNumber } = readSettings('contact', {
  groupNumber: text(),
  accountName: text(),
  accountNumber: text(),
});

/** Where the makers of the game can be reached. */
export const contact = { groupNumber, account: `${accountName}（${accountNumber}）` };
