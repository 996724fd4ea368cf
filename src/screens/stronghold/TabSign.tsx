/** The table's glyphs as the kit draws them: every device has its own idea of an emoji, and some have none. */
const signs: Readonly<Record<string, string>> = {
  i: 'info',
  '🏯': 'hammer',
  '🏺': 'bag',
  '🛡️': 'shield',
  $: 'coin',
  '⚔️': 'blade',
  '🏞': 'banner',
};

export const TabSign = ({ icon }: { readonly icon: string }) =>
  signs[icon] ? <i className={`i i-${signs[icon]}`} /> : <span aria-hidden="true">{icon}</span>;
