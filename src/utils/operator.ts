const settings = import.meta.env

/** Who runs this app, from the settings that it was built with. */
export const operator = {
  company: settings.VITE_COMPANY,
  address: settings.VITE_COMPANY_ADDRESS,
  email: settings.VITE_CONTACT_EMAIL,
  phone: settings.VITE_SUPPORT_PHONE,
  website: settings.VITE_WEBSITE,
  recordNumber: settings.VITE_RECORD_NUMBER,
  recordSite: settings.VITE_RECORD_SITE,
}

/** What a new account gets when it joins a phone number and a WeChat account; nothing where no such rule is set. */
export const initialPassword: string | undefined = settings.VITE_INITIAL_PASSWORD
