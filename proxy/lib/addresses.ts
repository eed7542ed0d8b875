/** The program's own places on the web. Whoever publishes it puts theirs in; "" is one that there isn't yet. */
export const ADDRESSES = {
  site: 'https://pevanto.invalid',
  service: 'https://pevanto.invalid', // the cloud service
  files: 'https://pevanto.invalid/download', // installers and their update feeds
  feedback: '', // of the form-to-e-mail service
  email: '', // for questions and deletions, where there is no such service
  analytics: '', // the script by which the site's host counts visitors
  maintainer: 'Pevanto', // who answers for all of it, by name
};
