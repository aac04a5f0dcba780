/** A picture as it lies among the phone's drafts, which hold nothing but plain values. */
export const storedPicture = async (picture: Blob) => [...new Uint8Array(await picture.arrayBuffer())];

export const pictureFrom = (stored: unknown) => new Blob([Uint8Array.from(stored as number[])]);
