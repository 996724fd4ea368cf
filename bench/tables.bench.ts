/*
 * Times one pass over the rows of all named tables.
 */
import { catalogRows, tableNames } from '../src/data/table/tables';
import { figure } from './figures';

figure('Reading all tables', () => {
  for (const name of tableNames) catalogRows(name);
});
