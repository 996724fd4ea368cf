import { defineConfig } from 'oxlint';

/** The rooms of `src/`, in import order: each may use those before it. Types may be named from anywhere. */
const rooms = [
  'data',
  'crafting',
  'people',
  'combat',
  'world',
  'city',
  'camp',
  'events',
  'gm',
  'platform',
  'game',
  'ui',
  'combat-view',
  'world-view',
  'screens',
  'boot',
  'tools',
];

/** Rooms of rules, which may use neither the page nor components. */
const ruleRooms = rooms.slice(0, rooms.indexOf('platform'));
/** Tests, and files that are only part of development builds, may use the room `tools` as well. */
const testsAndDevFiles = (room) => [`src/${room}/**/*.test.{ts,tsx}`, `src/${room}/**/dev*.ts`];
const pageGlobals = ['document', 'window', 'localStorage', 'navigator', 'requestAnimationFrame', 'fetch'];

const holdOrder = (room, files, below) => ({
  files,
  rules: {
    'no-restricted-imports': [
      'error',
      {
        patterns: [
          {
            group: [
              ...below.map((other) => `**/../${other}/**`),
              ...(ruleRooms.includes(room) ? ['react', 'react-dom', 'zustand/react'] : []),
            ],
            allowTypeImports: true,
            message: 'A room uses what stands above it, never below (see README).',
          },
        ],
      },
    ],
    ...(ruleRooms.includes(room) ? { 'no-restricted-globals': ['error', ...pageGlobals] } : {}),
  },
});

export default defineConfig({
  plugins: ['eslint', 'typescript', 'unicorn', 'oxc', 'import', 'react', 'vitest'],
  categories: { correctness: 'error', suspicious: 'error' },
  rules: {
    'import/no-cycle': ['error', { ignoreTypes: true }],
    'import/no-unassigned-import': 'off',
    // the compiler checks it, and knows workers
    'import/default': 'off',
    'react/react-in-jsx-scope': 'off',
    'no-shadow': 'off',
    // names that the native shell puts on the page, or reads from it
    'no-underscore-dangle': [
      'error',
      { allow: ['__YL_PERF__', '__YL_BOOT_DIAGNOSTICS__', '__YL_IOS_SYSTEM_VERSION__', '__YL_NATIVE_SHELL__'] },
    ],
    'unicorn/consistent-function-scoping': 'off',
    'unicorn/no-array-sort': 'off',
    'unicorn/no-array-reverse': 'off',
    'typescript/consistent-type-imports': ['error', { disallowTypeAnnotations: false }],
  },
  ignorePatterns: ['dist', 'public'],
  overrides: rooms.flatMap((room, place) => {
    const below = rooms.slice(place + 1);
    return [
      holdOrder(room, [`src/${room}/**`], below),
      holdOrder(
        room,
        testsAndDevFiles(room),
        below.filter((other) => other !== 'tools'),
      ),
    ];
  }),
});
