/**
 * Types for the plain JavaScript asset helpers; each takes an optional project root.
 */
export function checkNotes(root?: string): void;
export function copyModel(root?: string): string[];
export function copyLicences(root?: string): void;
export function copySpeechFile(root?: string): boolean;
export function writePublished(root?: string): Promise<void>;
