/** What the photo layers of the Moon show; `scripts/pet-art` makes one picture for each name. */
export interface LunaSet {
  width: number; // of her square frame, in page pixels
  densities: readonly string[];
  faces: readonly string[];
  turns: readonly string[]; // degrees to the left or right, or up
  falloff: readonly (readonly [number, number, number])[]; // her plain surface's brightness, from the middle to the limb
  disc: readonly [number, number, number]; // her middle and radius, as fractions of the frame
  note: string;
  photos: boolean; // the pictures are there
}

declare const PET_PHOTOS: boolean; // told by the build

export const LUNA3D: LunaSet = {
  width: 105,
  densities: ['1x', '1.25x', '1.5x', '2x'],
  faces: ['neutral', 'happy', 'joy', 'sleepy', 'blink', 'wink', 'focus', 'shout', 'yay'],
  turns: ['l10', 'l5', 'r5', 'r10', 'u5', 'u10'],
  // biome-ignore format: one row of samples
  falloff: [
    [187, 182, 187], [184, 179, 184], [183, 178, 183], [180, 175, 180], [180, 176, 181], [178, 174, 180], [183, 179, 185],
    [184, 180, 186], [186, 182, 190], [183, 178, 186], [180, 175, 183], [177, 171, 180], [172, 166, 175], [167, 163, 171],
    [171, 168, 177], [170, 167, 176], [178, 174, 181], [179, 176, 185], [185, 181, 189], [197, 193, 198], [203, 198, 203],
  ],
  disc: [0.5, 0.5, 0.3225],
  note: 'drawn by scripts/pet-art',
  photos: typeof PET_PHOTOS === 'boolean' && PET_PHOTOS,
};
