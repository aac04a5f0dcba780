import styles from "./ColumnNames.module.css";

/** Above a list that is a table where there is room: its rows tell the same beside each figure. */
export const ColumnNames = ({ names }: { names: readonly string[] }) => (
  <p className={styles.columns} aria-hidden="true">
    {names.map((name) => (
      <span key={name}>{name}</span>
    ))}
  </p>
);
