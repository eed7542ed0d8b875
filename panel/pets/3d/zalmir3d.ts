/** What the photo layers of the ringed pet show; `scripts/pet-art` makes one picture for each name. */
export interface PhotoSet {
  width: number; // of the stack, in page pixels
  aspect: number; // its height over its width
  turns: readonly string[]; // 5 degrees apart, from the viewer's left to the right
  rows: readonly string[]; // looking down 5 degrees, level, up 5, 10, 15
  cells: number; // lights of a pose
  photos: boolean; // the pictures are there
}

declare const PET_PHOTOS: boolean; // told by the build

export const ZALMIR3D: PhotoSet = {
  width: 116,
  aspect: 0.8046,
  turns: ['l30', 'l25', 'l20', 'l15', 'l10', 'l5', 'neutral', 'r5', 'r10', 'r15', 'r20', 'r25', 'r30'],
  rows: ['d5', '', 'u5', 'u10', 'u15'],
  cells: 9,
  photos: typeof PET_PHOTOS === 'boolean' && PET_PHOTOS,
};
