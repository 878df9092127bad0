import routes from "./routes.json";
import { tryPart, won } from "./story";

tryPart({
  query: "",
  levels: 20,
  routes,
  wrongWays: [
    [
      8,
      "with two at the tree",
      [
        { who: "Mini", do: "walk", to: [235, 400] },
        { do: "tap", on: "lever", until: ["lever", "state", "=", "on"] },
        { who: "Mini", do: "walk", to: [320, 400], within: 2, until: ["wumbaMini", "x", ">", 275] },
        { who: "Slim", do: "walk", to: [600, 400], ...won },
      ],
    ],
    [10, "past the hungry plant", [{ who: "Mini", do: "walk", to: [605, 410], ...won }]],
    [
      11,
      "without the boulder",
      [
        { do: "jump", to: [300, 190] },
        { do: "walk", to: [590, 355], ...won },
      ],
    ],
    [
      12,
      "without the key",
      [
        { do: "walk", to: [110, 430] },
        { do: "walk", to: [300, 430] },
        { do: "turn", on: "wheel_tribe", by: 1500 },
        { do: "walk", to: [590, 170], ...won },
      ],
    ],
    [
      14,
      "with a mere jump at the spider",
      [
        { who: "Slim", do: "walk", to: [215, 380] },
        { who: "Slim", do: "jump" },
        { do: "walk", to: [500, 380], ...won },
      ],
    ],
    [15, "with two in the cage", [{ who: "Big", do: "walk", to: [622, 420], ...won }]],
    [
      16,
      "when the small one stays below",
      [
        { who: "Slim", do: "walk", to: [440, 430] },
        { who: "Big", do: "walk", to: [470, 430] },
        { who: "Mini", do: "walk", to: [70, 430], until: ["mushroom", "y", "<", 231] },
        { do: "wait" },
        { who: "Slim", do: "walk", to: [612, 230], within: 4 },
      ],
    ],
    [18, "past the pirate", [{ do: "walk", to: [560, 430], ...won }]],
    [
      19,
      "by the ring, from the shore",
      [
        { who: "Big", do: "walk", to: [325, 440] },
        { do: "tap", on: "lever_nophys", until: ["pirat2", "state", "=", "killed"] },
      ],
    ],
    [
      19,
      "past the sleeper",
      [
        { do: "walk", to: [385, 440] },
        { do: "jump", to: [500, 440], ...won },
      ],
    ],
  ],
});
