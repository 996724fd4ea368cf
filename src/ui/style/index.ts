/** The look of every screen. Import order is cascade order; what a screen adds goes into `@layer screens`. */
import '@fontsource/noto-serif-sc/400.css';
import '@fontsource/noto-serif-sc/700.css';
import '@fontsource/noto-serif-sc/900.css';
import './tokens.css';
import './paint.css';
import './kit.css';
import './widgets.css';
