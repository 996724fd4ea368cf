import { settingsTable } from '../../data/table/settings';

const { readConfigText } = settingsTable('contact');

/** Where the makers of the game can be reached. */
export const contact = {
  groupNumber: readConfigText('groupNumber', ''),
  account: `${readConfigText('accountName', '')}（${readConfigText('accountNumber', '')}）`,
};
