import { useEffect, useState, type ComponentProps, type ReactNode } from "react";
import { CloudError } from "../../cloud/errors.ts";
import { ask } from "../../learner/asking.ts";

interface PhotoProps extends ComponentProps<"img"> {
  src: string;
  /** Stands there while the picture can't be had. */
  instead: ReactNode;
}

/** A picture that comes over the line: one that a tunnel kept back comes when the line returns. */
export function Photo({ src, instead, ...rest }: PhotoProps) {
  const [missing, setMissing] = useState<string>();
  useEffect(() => {
    if (missing !== src) return;
    const gone = new AbortController();
    void ask(() => fetchPhoto(src), { until: gone.signal }).then(() => setMissing(undefined));
    return () => gone.abort();
  }, [missing, src]);
  if (missing === src) return instead;
  return <img alt="" referrerPolicy="no-referrer" src={src} onError={() => setMissing(src)} {...rest} />;
}

/** Brings a picture to this phone, so that it shows at once. */
export async function fetchPhoto(address: string): Promise<void> {
  const image = new Image();
  image.referrerPolicy = "no-referrer";
  image.src = address;
  await image.decode().catch(() => {
    throw new CloudError("unavailable");
  });
}
