export function checkNotes(root?: string): void;
export function copyModel(root?: string, env?: { PEVANTO_MODELO_PC?: string }): string[];
export function copySpeechFile(root?: string): void;
