/** The look of every screen. Import order is cascade order; what a screen adds goes into `@layer screens`. */
import '@fontsource-variable/noto-serif-sc';
import './tokens.css';
import './paint.css';
import './kit.css';
import './widgets.css';
