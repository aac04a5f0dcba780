/** It breaks before its @, not inside a word, and can be copied into a mail. */
export const EmailAddress = ({ email }: { email: string }) => {
  const [name, ...rest] = email.split("@");
  return (
    <>
      {name}
      <wbr />
      {rest.map((host) => `@${host}`)}
    </>
  );
};
