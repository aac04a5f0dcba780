/** Wide enough for the largest avatar on a sharp screen. */
const SIDE = 512;

/**
 * The middle of a photo as a small square. Drawing it anew also leaves behind what cameras write into their
 * files, such as the place. Rejects when the browser can't show the file.
 */
export async function preparePhoto(file: Blob): Promise<Blob> {
  const photo = await createImageBitmap(file, { imageOrientation: "from-image" });
  const side = Math.min(photo.width, photo.height);
  const canvas = document.createElement("canvas");
  canvas.width = canvas.height = Math.min(side, SIDE);
  const [left, top] = [(photo.width - side) / 2, (photo.height - side) / 2];
  canvas.getContext("2d")!.drawImage(photo, left, top, side, side, 0, 0, canvas.width, canvas.height);
  photo.close();
  return new Promise((resolve, reject) =>
    canvas.toBlob(
      (small) => (small ? resolve(small) : reject(new Error("The photo could not be drawn"))),
      "image/jpeg",
      0.85,
    ),
  );
}
