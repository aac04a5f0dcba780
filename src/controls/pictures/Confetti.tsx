import "./confetti.css";

const PIECES = Array.from({ length: 48 }, (_, piece) => piece);

/** Bursts once from both sides, for two seconds. Only for a finished lesson or an award. */
export const Confetti = () => (
  <div className="confetti" aria-hidden="true">
    {PIECES.map((piece) => {
      // Turned by the golden angle each time, so that the pieces spread evenly without chance.
      const angle = piece * 2.4;
      const reach = 90 + ((piece * 53) % 130);
      return (
        <i
          key={piece}
          style={{
            "--x": `${Math.round(Math.cos(angle) * reach)}px`,
            "--y": `${Math.round(Math.sin(angle) * reach)}px`,
            "--turn": `${(piece % 7) * 140 - 400}deg`,
          }}
        />
      );
    })}
  </div>
);
