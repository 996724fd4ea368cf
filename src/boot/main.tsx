/*
 * Starts the page: finds the root element, checks the web view's version and renders BootRoot. A
 * mark goes out at each stage, so the last one received tells how far a failed start came.
 */
import { createRoot } from 'react-dom/client';
import { bootMark } from '../platform/bootMark';
import { checkWebViewVersion, isLegacyIosGpuFallback } from '../platform/webView';
import { BootRoot } from './BootRoot';

bootMark('entry_started', { readyState: document.readyState, userAgent: navigator.userAgent });
const root = document.getElementById('root');
if (!root) {
  bootMark('root_missing');
  throw new Error('Could not find root element to mount to');
}
bootMark('root_found');

const warning = checkWebViewVersion(navigator.userAgent);
// Set before the first render, so that styles depending on the class hold from the start.
if (isLegacyIosGpuFallback()) {
  document.documentElement.classList.add('yl-legacy-ios-gpu-safe');
  bootMark('legacy_ios_gpu_safe_css_enabled');
}
// no warning on Android, where web views are updated through the store
createRoot(root).render(<BootRoot warning={warning?.platform === 'ios' ? warning : undefined} />);
bootMark('render_requested');
