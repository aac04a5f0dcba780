/** "users/{uid}/private/{document}" as an expression with groups of these names. */
export const pathPattern = (pattern: string) =>
  new RegExp(`^${pattern.replaceAll("|", "\\|").replaceAll(/\{(\w+)\}/g, "(?<$1>[^/]+)")}$`);
