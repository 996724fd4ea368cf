import { settingsTable } from '../data/table/settings';
import { readStored, store } from './storage';

const config = settingsTable('privacy_config');
export const policyVersion = config.readConfigText('policyVersion', '2026-05-02');
const policyUrl = config.readConfigText('policyUrl', '');
const consentStorageKey = config.readConfigText('consentStorageKey', 'yewlark_privacy_consent_version');

/** Consent counts for one version of the policy: a new one asks again. */
export const hasPrivacyConsent = (): boolean => readStored(consentStorageKey) === policyVersion;

export const recordPrivacyConsent = (): void => store(consentStorageKey, policyVersion);

/** Opens the policy's page in a new window; false when the table has no valid address for it. */
export function openPrivacyPolicy(): boolean {
  const address = policyUrl.trim();
  if (!/^https?:\/\/\S+$/i.test(address)) return false;
  window.open(address, '_blank', 'noopener,noreferrer');
  return true;
}
