const settings = import.meta.env

/** The operator's details, from build-time environment variables. */
export const operator = {
  company: settings.VITE_COMPANY,
  address: settings.VITE_COMPANY_ADDRESS,
  email: settings.VITE_CONTACT_EMAIL,
  phone: settings.VITE_SUPPORT_PHONE,
  website: settings.VITE_WEBSITE,
  backOffice: settings.VITE_BACK_OFFICE,
  recordNumber: settings.VITE_RECORD_NUMBER,
  recordSite: settings.VITE_RECORD_SITE,
}

/** The default password of an account created by linking a phone number to WeChat, if configured. */
export const initialPassword: string | undefined = settings.VITE_INITIAL_PASSWORD
