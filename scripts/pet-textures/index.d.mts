/**
 * Resolves once the folder holds the current textures, drawn or already there.
 */
export function makePetTextures(folder: string): Promise<void>;
