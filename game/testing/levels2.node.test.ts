import type { Step } from "./LevelPlayer";
import routes from "./routes2.json";
import { tryPart, won } from "./story";

tryPart({
  query: "?part=2",
  levels: 24,
  routes,
  wrongWays: [
    [2, "under the falling rocks", [{ do: "walk", to: [590, 430], ...won }]],
    [4, "past the bear", [{ do: "walk", to: [600, 430], ...won }]],
    [6, "through the river", [{ do: "walk", to: [600, 430], ...won }]],
    [
      10,
      "past the hungry plant, nor by a jump at the beam",
      [
        { do: "walk", to: [215, 400] },
        { do: "jump", to: [370, 400] },
        { do: "walk", to: [430, 400] },
        { do: "jump" },
        { do: "walk", to: [612, 400], ...won },
      ],
    ],
    [12, "by those whom the arrows hit", [{ do: "walk", to: [395, 400], ...won }]],
    [
      13,
      "past the guard",
      [
        { do: "tap", to: [549, 135] },
        { do: "walk", to: [605, 430], ...won },
      ],
    ],
    [20, "past the hungry dog", [{ do: "walk", to: [52, 420], ...won }]],
    [
      21,
      "when all three step onto the bridge",
      [...(routes["21"].slice(0, 7) as unknown as Step[]), { do: "walk", to: [560, 265], ...won }],
    ],
    [24, "by itself: the last picture stays", [{ do: "wait", ...won }]],
  ],
});
