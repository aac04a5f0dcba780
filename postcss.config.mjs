/**
 * Widths for which many style sheets have a form of their own, by their names: `@media (--large-type)`. In em: it is all
 * the same whether people enlarge the type or the whole page.
 */
const WIDTHS = {
  // A phone whose type is set to twice its size.
  "(--large-type)": "(max-width: 14em)",
  // A small phone with type a step or two larger: the usual layouts hold, and only titles make room.
  "(--larger-type)": "(max-width: 18.7em)",
};

export default {
  plugins: [
    {
      postcssPlugin: "named-widths",
      AtRule: {
        media(rule) {
          for (const [name, width] of Object.entries(WIDTHS))
            rule.params = rule.params.replaceAll(name, width);
        },
      },
    },
  ],
};
