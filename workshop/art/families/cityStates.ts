import { C } from '../kit';
import { family } from '../pictures';
import { token } from '../standIns';
import { mark } from './marks';

/** What a city is going through, told at the size of a letter: on the map and at its gate. */
export const pictures = family(
  'assets/ui/city-states',
  { size: [24, 24], standIn: token(C.ash) },
  {
    'war.svg': mark(
      '战火: a flame',
      '#ef5b45',
      'M13.2 1C14 6.200 20 8.800 20 15C20 19.800 16.600 23 12 23S4 19.900 4 15.300C4 12 5.900 9.900 7 7.200C8.500 8.300 9.300 9.500 9.700 11C11.900 8.400 13.100 4.900 13.2 1ZM12.300 13.200C11.900 15.300 9 15.900 9 18.400C9 20 10.300 21 12 21S15.100 20 15.100 18.300C15.100 16 12.900 15.400 12.300 13.200Z',
    ),
    'famine.svg': mark(
      '饥荒: an empty bowl',
      '#eab308',
      'M1.500 7.500H22.500C22.500 13.800 19.400 17.600 15.300 18.900L16.300 22H7.700L8.700 18.900C4.600 17.600 1.500 13.800 1.500 7.500ZM5 10.100C5.700 13 7.400 15.200 10 16.200C8.200 14.500 7.200 12.500 6.900 10.100Z',
    ),
    'prosperous.svg': mark('繁荣: a coin', '#34c26b', 'M12 1.500a10.500 10.500 0 1 0 .1 0ZM8.400 8.400h7.200v7.200H8.400Z'),
  },
);
