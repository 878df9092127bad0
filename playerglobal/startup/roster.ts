/**
 * Every module of the runtime. Many classes are found by their names alone, and many modules fill a
 * place that lower ones keep for them: none of these would be in the page for an import's sake.
 * The game's build leaves those out that come with the page's second script: `extras.ts`.
 */
import.meta.glob(
  [
    "../**/*.ts",
    "!../{startup,zovir}/**",
    "!../**/*.test.ts",
    "!../**/testing{.ts,/**}",
    "!../**/*.cases.ts",
    "!../{classes,extras}.ts",
  ],
  { eager: true },
);
