/**
 * Every module of the runtime. Many classes are found by their names alone, and many modules fill a
 * place that lower ones keep for them: none of these would be in the page for an import's sake.
 */
import.meta.glob(
  [
    "../**/*.ts",
    "!../{startup,zovir,testing}/**",
    // They come with the page's second script.
    "!../{air,avm1,display/overlays,display3D,events/rare,language/rare,media/*,reflection,services/*,swf/instance/video,text/{globalization,engine/lines,stageText}}/**/*.ts",
    "!../**/*.test.ts",
    "!../**/{testing,*.cases}.ts",
    "!../{classes,extras}.ts",
  ],
  { eager: true },
);
