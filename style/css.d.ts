/**
 * Lets TypeScript accept the drafts' bare stylesheet imports, such as app.css.
 */
declare module '*.css';
