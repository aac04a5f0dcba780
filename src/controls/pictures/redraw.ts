interface Size {
  readonly width: number;
  readonly height: number;
}

/**
 * The middle of a picture, cut to the shape of `to` and drawn in that size. Drawing it again also leaves behind
 * what cameras write into their files, such as the place. Rejects when the browser can't show the file.
 */
export async function redraw(file: Blob, to: (picture: Size) => Size): Promise<Blob> {
  const picture = await createImageBitmap(file, { imageOrientation: "from-image" });
  const { width, height } = to(picture);
  const canvas = document.createElement("canvas");
  canvas.width = Math.round(width);
  canvas.height = Math.round(height);
  const scale = Math.min(picture.width / width, picture.height / height);
  const section = { width: width * scale, height: height * scale };
  const [left, top] = [(picture.width - section.width) / 2, (picture.height - section.height) / 2];
  const context = canvas.getContext("2d")!;
  // What can be seen through would turn black.
  context.fillStyle = "white";
  context.fillRect(0, 0, canvas.width, canvas.height);
  context.drawImage(picture, left, top, section.width, section.height, 0, 0, canvas.width, canvas.height);
  picture.close();
  return new Promise((resolve, reject) =>
    canvas.toBlob(
      (blob) => (blob ? resolve(blob) : reject(new Error("The picture could not be drawn"))),
      "image/jpeg",
      0.88,
    ),
  );
}
