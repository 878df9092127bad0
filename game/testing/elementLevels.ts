/*
 * Sets up small levels as strings of markup, with the steps that play them, and turns any such
 * level into its mirror image. The strings are put together once, when the module loads, from
 * shared pieces for the ground and the friends. `mirrored` works on the finished text and finds
 * the elements and their attributes by patterns, while the steps go through `mirroredStep` one at
 * a time. Both halves have to be reflected about the same middle, or the player would be sent to
 * places where nothing stands. Nothing is changed in place: a mirrored level is a new object
 * beside the one it came from.
 */
import type { Step } from "./LevelPlayer";

/** A level with one thing to do, and how a player does it. */
export interface ElementLevel {
  /**
   * Says as a sentence what the level is to show. `mirrored` adds ", mirrored" to it, so a level
   * and its reflection can be told apart by name as long as the names in the list differ.
   */
  readonly name: string;
  /**
   * Elements one after the other, with no element around them. `mirrored` reads this text by
   * patterns, so an attribute has to be written with double quotes, no value may contain ">", and
   * a space has to follow the element's name. A value that carries attributes of its own, as
   * `generates` does, has them in single quotes; an `x` or `scaleX` in there would not be
   * mirrored.
   */
  readonly content: string;
  /**
   * Their order is part of the level: a lever is tapped before the walk through its gate. `who`
   * has the short name, as "Mini", where a condition in `until` has the element's whole name, as
   * "wumbaMini". Where two elements share a name, conditions use a number for the second, as in
   * "aWater#2". A target with y 466 is taken for an arrow of a console when the level is mirrored,
   * so no other target may have exactly that height.
   */
  readonly steps: readonly Step[];
  /**
   * Set for the levels that are meant to end badly, as when somebody is caught or falls into deep
   * water. Elsewhere it is left out, and `mirrored` hands it on as it is, since a reflection does
   * not change how a level ends.
   */
  readonly isLost?: boolean;
}

/**
 * The figures of the levels fit a block of 50 by 50 pixels before it is scaled. So this one is 650
 * wide, from one edge of the level to the other, and 70 high: its top is at 465 - 35 = 430, which
 * is the default `ground` of `friends` and `big` and the height of most walks on it. Whoever moves
 * the block has to move those as well. It lies about x 325, so its mirror image covers the same
 * place.
 */
const GROUND = '<aBlock x="325" y="465" scaleX="13" scaleY="1.4" myDensity="0"/>';
/** Side by side, with their feet on the ground. */
const friends = (x: number, ground = 430): string =>
  `<wumbaBig x="${x}" y="${ground - 22}"/><wumbaSlim x="${x + 42}" y="${ground - 11}"/>
   <wumbaMini x="${x + 78}" y="${ground - 12}"/>`;
/**
 * The big one alone, at the same height above the ground as in `friends`: his y is that of his
 * middle, 22 above his soles. On the usual ground he gets 430 - 22 = 408. On another floor its top
 * has to be given: the ledge at y 275 with `scaleY` 0.28 is 14 high, so its top is at 268, and
 * `big(130, 268)` puts him at 246. With the default he would begin far below that ledge.
 */
const big = (x: number, ground = 430): string => `<wumbaBig x="${x}" y="${ground - 22}"/>`;

/**
 * Each level is complete in itself and shares only the pieces of text above. A bound in `until` is
 * chosen against the place where a thing begins: the tank starts at x 250, is awaited below 125
 * under the water, and then beyond 340 over the tribesman. Some steps show what must not happen
 * yet. In the first level the big one heads for 450, but has to stand at less than 300, short of
 * the gate at 320, before the lever is tapped; only the last walk goes through. If bounds or
 * places are changed, they have to be changed together.
 */
export const elementLevels: readonly ElementLevel[] = [
  {
    name: "a lever opens its gate",
    content: `${GROUND}
      <gate x="320" y="385" id="1" dy="-84" maskIt="1" useInMc="1" scaleX="1.5"/>
      <lever x="200" y="430" id="1" onlyOn="1" rotation="-25" scaleX="1.3" scaleY="1.3"/>${big(60)}`,
    steps: [
      { do: "walk", to: [450, 430], until: ["wumbaBig", "x", ">", 270] },
      { do: "wait", until: ["wumbaBig", "state", "=", "stand"] },
      { do: "wait", until: ["wumbaBig", "x", "<", 300] },
      { do: "walk", to: [200, 430] },
      { do: "tap", on: "lever", until: ["lever", "state", "=", "on"] },
      { do: "walk", to: [450, 430] },
    ],
  },
  {
    name: "a lever's second tap counts",
    content: `${GROUND}<lever x="200" y="430" id="1"/>${big(60)}`,
    steps: [
      { do: "tap", on: "lever", until: ["lever", "state", "=", "on"] },
      { do: "tap", on: "lever", until: ["lever", "state", "=", "off"] },
    ],
  },
  {
    name: "who stands beside a plate does not press it by his hands",
    content: `${GROUND}<switch x="200" y="430" id="1" autoOn="1"/>
      <gate x="400" y="385" id="1" dy="-84" maskIt="1" useInMc="1"/>${big(244)}`,
    steps: [
      { do: "wait" },
      { do: "wait", until: ["switch", "state", "=", "off"] },
      { do: "walk", to: [200, 430], until: ["switch", "state", "=", "on"] },
    ],
  },
  {
    name: "a lever that is tapped from the air is pulled in passing",
    content: `${GROUND}<lever_night x="300" y="335" id="1" onlyOn="1"/>${big(300)}`,
    steps: [
      { do: "jump", until: ["wumbaBig", "state", "=", "fly"] },
      { do: "tap", on: "lever_night", until: ["lever_night", "state", "=", "on"], within: 1 },
    ],
  },
  {
    name: "who is sent to a ledge across a gap jumps over",
    content: `${GROUND}<aBlock x="150" y="275" scaleX="1.5" scaleY="0.28" myDensity="0"/>
      <aBlock x="386" y="322" scaleX="3.76" scaleY="0.28" myDensity="0"/>${big(130, 268)}`,
    steps: [
      { do: "tap", to: [440, 305], until: ["wumbaBig", "x", ">", 290] },
      { do: "wait", until: ["wumbaBig", "state", "=", "stand"] },
      { do: "wait", until: ["wumbaBig", "y", "<", 300], within: 1 },
    ],
  },
  {
    name: "a console drives the crane's ball into somebody",
    content: `${GROUND}<pult x="60" y="430" id="1"/><chain_pirat x="300" y="340" id="1" scaleX="1.2" scaleY="1.2"/>
      <tribesman3 x="400" y="414" scaleX="-1"/>${big(150)}`,
    steps: [
      { do: "walk", to: [60, 430] },
      { do: "hold", to: [331, 466], until: ["chain_pirat", "x", ">", 394] },
      { do: "hold", to: [265, 466], until: ["tribesman3", "state", "=", "killed"] },
    ],
  },
  {
    name: "an arrow that is only tapped moves the device a little, and no further",
    content: `${GROUND}<pult x="60" y="430" id="1"/><chain_pirat x="300" y="200" id="1" m="3"/>${big(100)}`,
    steps: [
      { do: "walk", to: [60, 430] },
      { do: "tap", to: [331, 466], until: ["chain_pirat", "x", ">", 302], within: 1 },
      { do: "wait" },
      { do: "wait", until: ["chain_pirat", "x", "<", 315] },
    ],
  },
  {
    name: "the crane's ball knocks a friend over, too",
    content: `${GROUND}<pult x="60" y="430" id="1"/><chain_pirat x="300" y="385" id="1"/>
      <wumbaMini x="100" y="418"/>${big(200)}`,
    steps: [
      { who: "Mini", do: "walk", to: [60, 430] },
      { do: "hold", to: [133, 466], until: ["wumbaBig", "x", "<", 180] },
    ],
  },
  {
    name: "a wheel lifts whoever stands on the lift",
    content: `${GROUND}<wheel_tribe x="60" y="392" id="1" myDensity="0" rotation="40" scaleX="1.2" scaleY="1.2"/>
      <lift_e x="300" y="421" id="1" dy="-200" m="4" scaleX="1.4"/>${big(150)}`,
    steps: [
      { do: "tap", on: "wheel_tribe" },
      { do: "turn", on: "wheel_tribe", by: 360, until: ["lift_e", "y", "<", 390] },
      { do: "turn", on: "wheel_tribe", by: -360, until: ["lift_e", "y", ">", 415] },
      { do: "walk", to: [300, 430] },
      { do: "turn", on: "wheel_tribe", by: 2880, until: ["wumbaBig", "y", "<", 250] },
    ],
  },
  {
    name: "a tank is filled, driven over somebody, and tipped",
    content: `${GROUND}<wheel_tribe x="60" y="392" id="1" myDensity="0"/>
      <tribe_lever x="165" y="430" id="1"/><tank x="250" y="135" id="1" myDensity="1"/>
      <water_tank_line x="315" y="158" id="1" myDensity="0"/>
      <water_n x="120" y="70" id="1" scaleY="0.7" myDensity="0" look="short"/>
      <tribesman3 x="345" y="414" scaleX="-1"/>${big(110)}`,
    steps: [
      { do: "walk", to: [75, 430] },
      { do: "turn", on: "wheel_tribe", by: 720, until: ["tank", "x", "<", 125] },
      { do: "turn", on: "wheel_tribe", by: -720, until: ["tank", "x", ">", 340] },
      { do: "walk", to: [165, 430] },
      { do: "tap", on: "tribe_lever", until: ["tribesman3", "state", "=", "killed"] },
    ],
  },
  {
    name: "a cart rolls as its wheel turns when that is mirrored, and its rail ends with it",
    content: `${GROUND}<wheel_tribe x="60" y="392" id="1" scaleX="-1" myDensity="0"/>
      <tank_fruit x="250" y="85" id="1" m="4" myDensity="1"/>
      <fruit_tank_line x="306" y="74" id="1" myDensity="0"/><fruits x="87" y="41" id="1"/>${big(110)}`,
    steps: [
      { do: "walk", to: [75, 430] },
      { do: "turn", on: "wheel_tribe", by: 360, until: ["tank_fruit", "x", ">", 320] },
      { do: "turn", on: "wheel_tribe", by: 3600, until: ["tank_fruit", "x", ">", 500] },
    ],
  },
  {
    name: "friends who crowd around a sling leave its stone where it lies",
    content: `${GROUND}<slingshot x="150" y="430" speedK="2.8"/>
      <wumbaMini x="105" y="418"/><wumbaSlim x="70" y="419"/>${big(30)}`,
    steps: [
      { do: "tap", on: "slingshot", until: ["small_stone", "there"] },
      { do: "wait" },
      { do: "wait", until: ["small_stone", "y", "<", 392] },
    ],
  },
  {
    name: "a sling hits the spider, and the spider drives the frog away",
    content: `${GROUND}<slingshot x="120" y="430" speedK="2.8"/>
      <small_spider x="330" y="300" id="1" myDensity="0"/><frog x="500" y="420" id="1"/>${big(60)}`,
    steps: [
      { do: "walk", to: [120, 430] },
      { do: "tap", on: "slingshot" },
      { do: "tap", to: [330, 300], until: ["frog", "state", "=", "fly"] },
    ],
  },
  {
    name: "a basket holds two friends and sinks under three",
    content: `<aBlock x="150" y="345" scaleX="6" scaleY="6.2" myDensity="0" jumpingThrough="0"/>
      <aBlock x="500" y="420" scaleX="8" scaleY="1" myDensity="0"/>
      <b6_basket x="354" y="190" dy="165" heavyDensity="2" maxMotorForce="53"/>${friends(60, 190)}`,
    steps: [
      { who: "Big", do: "walk", to: [354, 190] },
      { who: "Slim", do: "walk", to: [382, 190] },
      { do: "wait", until: ["b6_basket", "y", "<", 200] },
      { who: "Mini", do: "walk", to: [354, 190], until: ["b6_basket", "y", ">", 340] },
    ],
  },
  {
    name: "a dead tree falls when three lean on it, and bridges the stream",
    content: `<aBlock x="157.5" y="450" scaleX="6.3" scaleY="2" myDensity="0"/>
      <aKillingWater x="405" y="472.5" scaleX="3.6" scaleY="1.1" myDensity="0"/>
      <aBlock x="572.5" y="450" scaleX="3.1" scaleY="2" myDensity="0"/>
      <tree_falling_e x="303" y="420" myDensity="0" scaleX="1.35" scaleY="1.35"/>
      <wumbaMini x="200" y="388"/><wumbaSlim x="230" y="389"/>${big(268, 400)}`,
    steps: [
      { do: "tap", on: "tree_falling_e", until: ["tree_falling_e", "state", "=", "broken"] },
      { do: "walk", to: [560, 400] },
    ],
  },
  {
    name: "a dead tree stands as long as they come one after the other",
    content: `<aBlock x="157.5" y="450" scaleX="6.3" scaleY="2" myDensity="0"/>
      <aKillingWater x="405" y="472.5" scaleX="3.6" scaleY="1.1" myDensity="0"/>
      <tree_falling_e x="303" y="420" myDensity="0" scaleX="1.35" scaleY="1.35"/>${friends(30, 400)}`,
    steps: [
      { who: "Slim", do: "tap", on: "tree_falling_e", until: ["wumbaSlim", "x", ">", 270] },
      { who: "Slim", do: "walk", to: [72, 400] },
      { who: "Mini", do: "tap", on: "tree_falling_e", until: ["wumbaMini", "x", ">", 270] },
      { who: "Mini", do: "walk", to: [110, 400] },
      { who: "Big", do: "tap", on: "tree_falling_e", until: ["wumbaBig", "x", ">", 260] },
      { do: "wait", until: ["tree_falling_e", "state", "=", "whole"] },
    ],
  },
  {
    name: "a dead tree stands when only two lean on it, however near the third one is",
    content: `<aBlock x="157.5" y="450" scaleX="6.3" scaleY="2" myDensity="0"/>
      <aKillingWater x="405" y="472.5" scaleX="3.6" scaleY="1.1" myDensity="0"/>
      <tree_falling_e x="303" y="420" myDensity="0" scaleX="1.35" scaleY="1.35"/>${friends(30, 400)}`,
    steps: [
      { who: "Mini", do: "walk", to: [250, 400] },
      { who: "Slim", do: "tap", on: "tree_falling_e" },
      { who: "Big", do: "tap", on: "tree_falling_e" },
      { do: "wait", until: ["tree_falling_e", "state", "=", "whole"] },
    ],
  },
  {
    name: "a stone dams the river",
    content: `<aBlock x="165" y="465" scaleX="6.6" scaleY="1.4" myDensity="0"/>
      <aBlock x="435" y="485" scaleX="4.2" scaleY="0.6" myDensity="0"/>
      <river x="435" y="458" scaleX="3.5" scaleY="0.5" id="2" myDensity="0"/>
      <aKillingWater x="435" y="455" scaleX="4.2" scaleY="0.6" id="2" myDensity="0" collideMaskBits="4"/>
      <aBlock x="595" y="465" scaleX="2.2" scaleY="1.4" myDensity="0"/>
      <stone x="275" y="412" scaleX="0.9" scaleY="0.9"/>${big(180)}`,
    steps: [
      { do: "walk", to: [310, 430], until: ["aKillingWater", "gone"] },
      { do: "walk", to: [430, 470] },
    ],
  },
  {
    name: "a mushroom grows, and carries",
    content: `${GROUND}<lever x="100" y="430" id="1" onlyOn="1"/>
      <lever2 x="200" y="430" id="1" onlyOn="1"/>
      <mushroom x="350" y="420" id="1" dy="-150" apeearSwitch="lever"/>${big(60)}`,
    steps: [
      { do: "walk", to: [100, 430] },
      { do: "tap", on: "lever", until: ["lever", "state", "=", "on"] },
      { do: "walk", to: [200, 430] },
      { do: "tap", on: "lever2", until: ["mushroom", "y", "<", 280] },
    ],
  },
  {
    name: "a geyser throws everybody onto a shelf, where they stay",
    content: `${GROUND}<m_fountain x="138" y="430" autoOn="1" sound="0"/>
      <aBlock x="266" y="276" scaleX="4.24" scaleY="0.32" myDensity="0"/>${friends(30)}`,
    steps: [
      { do: "tap", on: "m_fountain", until: ["wumbaSlim", "y", "<", 258] },
      { do: "wait" },
      { do: "wait", until: ["wumbaBig", "y", "<", 248] },
      { do: "wait", until: ["wumbaMini", "y", "<", 258] },
    ],
  },
  {
    name: "a cage breaks where it falls",
    content: `${GROUND}<groundFon1 x="325" y="430" scaleX="4.333" id="3" myDensity="0"/>
      <aBlock x="150" y="380" scaleX="6" scaleY="2" myDensity="0" jumpingThrough="0"/>
      <t3_cell x="250" y="283" id="3" myDensity="0.05"/>
      ${big(100, 330)}<wumbaMini x="250" y="318"/>`,
    steps: [
      { who: "Big", do: "walk", to: [420, 330], until: ["wumbaMini", "y", ">", 400] },
      { who: "Mini", do: "walk", to: [600, 430] },
    ],
  },
  {
    name: "the tide lifts a raft, and brings it back to who has stepped off",
    content: `<aBlock x="100" y="460" scaleX="4" scaleY="1.6" myDensity="0"/>
      <aBlock x="501" y="365" scaleX="5.96" scaleY="5.4" myDensity="0" jumpingThrough="0"/>
      <aWater x="176" y="620" scaleX="7.04" scaleY="7.2" id="1" velocityUp="0.03" waits="1"/>
      <platformForBox x="276" y="424" scaleX="1.6" myDensity="3" collideMaskBits="65535" canSwimInWater="1" myFixedRotation="1"/>
      <aNotThrough x="194" y="180" scaleX="0.16" scaleY="4.8" myDensity="0" look="long"/>
      <lever x="290" y="424" id="1" onlyOn="1"/>${friends(40, 420)}`,
    steps: [
      { do: "walk", to: [276, 424] },
      { do: "tap", on: "lever", until: ["lever", "state", "=", "on"] },
      { do: "tap", to: [90, 424], until: ["wumbaBig", "x", "<", 150] },
      { do: "wait", until: ["platformForBox", "y", ">", 422] },
      { do: "tap", to: [276, 436] },
      { do: "wait", until: ["wumbaBig", "y", "<", 215] },
      { do: "walk", to: [560, 230] },
    ],
  },
  {
    name: "other water rises and falls without looking who is there",
    content: `<aBlock x="100" y="460" scaleX="4" scaleY="1.6" myDensity="0"/>
      <aWater x="420" y="620" scaleX="8" scaleY="7.2" velocityUp="0.03"/>
      <platformForBox x="276" y="424" scaleX="1.6" myDensity="3" collideMaskBits="65535" canSwimInWater="1" myFixedRotation="1"/>
      <aWater x="60" y="100" id="1" velocityUp="-0.03"/><lever x="150" y="420" id="1"/>${big(40, 420)}`,
    steps: [
      { do: "wait", until: ["platformForBox", "y", "<", 300] },
      { do: "tap", on: "lever", until: ["aWater#2", "y", ">", 200] },
    ],
  },
  {
    name: "a caterpillar wakes up and throws",
    content: `${GROUND}<caterpillar x="255" y="430" id="1" onOff="1" isOn="0" myDensity="0"/>
      <aBlock x="400" y="232" scaleX="8" scaleY="0.28" myDensity="0"/>${big(60)}`,
    steps: [
      { do: "tap", on: "caterpillar" },
      { do: "walk", to: [110, 430] },
      { do: "jump", to: [255, 430], until: ["wumbaBig", "y", "<", 240] },
      { do: "wait" },
      { do: "wait", until: ["wumbaBig", "y", "<", 225] },
    ],
  },
  {
    name: "a tilted springboard throws along its own axis",
    content: `${GROUND}<spring_n x="200" y="400" rotation="40" myDensity="0"/><box1 x="205" y="200"/>${big(60)}`,
    steps: [{ do: "wait", until: ["box1", "x", ">", 450] }],
  },
  {
    name: "prickles hurt from a roof, too",
    content: `${GROUND}<prickles1 x="300" y="378" rotation="180" scaleX="1.5" myDensity="0"/>${big(60)}`,
    steps: [
      { do: "walk", to: [215, 430] },
      { do: "jump", to: [300, 430] },
      { do: "wait", until: ["wumbaBig", "x", "<", 230] },
    ],
  },
  {
    name: "a rock falls and is a step",
    content: `${GROUND}<m1_1 x="305" y="70" delay="0" dy="332.5" id="1" myDensity="0"/>
      <aBlock x="500" y="380" scaleX="3" scaleY="3" myDensity="0" jumpingThrough="0"/>${big(150)}`,
    steps: [
      { do: "walk", to: [175, 430] },
      { do: "jump", to: [305, 375] },
      { do: "wait", until: ["wumbaBig", "y", "<", 370] },
    ],
  },
  {
    name: "a cut rope drops its stone on somebody",
    content: `${GROUND}<t6_rope_stone x="340" y="300" id="1" killChar="tribesman3" onlyOn="1"/>
      <tribesman3 x="340" y="414" scaleX="-1" id="1"/>${big(60)}`,
    steps: [
      { do: "walk", to: [240, 430] },
      { do: "tap", on: "t6_rope_stone", until: ["tribesman3", "state", "=", "killed"] },
    ],
  },
  {
    name: "a falling boulder flings the lightest one off the see-saw",
    content: `${GROUND}<aBlock x="189" y="75" scaleX="0.36" scaleY="1.4" myDensity="0" jumpingThrough="0"/>
      <aBlock x="251" y="75" scaleX="0.36" scaleY="1.4" myDensity="0" jumpingThrough="0"/>
      <block_m6 x="220" y="117" scaleX="0.55" dx="-64" id="1" myDensity="0"/>
      <stone x="220" y="92" myDensity="4" scaleX="0.9" scaleY="0.9"/>
      <swing x="300" y="396" myDensity="1"/><lever x="610" y="430" id="1" onlyOn="1"/>
      <wumbaMini x="450" y="418"/>${big(540)}`,
    steps: [
      { who: "Mini", do: "walk", to: [505, 430] },
      { who: "Mini", do: "jump", to: [355, 410], until: ["wumbaMini", "x", "<", 390] },
      { do: "wait", until: ["wumbaMini", "state", "=", "stand"] },
      { who: "Big", do: "tap", on: "lever", until: ["wumbaMini", "y", "<", 250] },
    ],
  },
  {
    name: "the great wheel takes along what falls on it",
    content: `<aBlock x="469" y="465" scaleX="7.24" scaleY="1.4" myDensity="0"/>
      <aBlock x="551" y="258" scaleX="3.96" scaleY="0.32" myDensity="0"/>
      <giant_wheel x="330" y="190" myDensity="1"/><stone x="360" y="60" scaleX="0.9" scaleY="0.9"/>
      <wumbaBig x="560" y="228"/>`,
    steps: [{ do: "wait", until: ["stone", "x", "<", 260], within: 40 }],
  },
  {
    name: "a switch brings a boulder into the level",
    content: `${GROUND}<lever x="150" y="430" id="1" onlyOn="1"/>
      <generator x="400" y="100" id="1" generates="stone|myDensity='1'" max="1"/>
      <plant_eat_stone x="400" y="410" dieFrom="stone" delKiller="1"/>${big(60)}`,
    steps: [
      { do: "walk", to: [150, 430] },
      { do: "tap", on: "lever", until: ["plant_eat_stone", "state", "=", "killed"] },
    ],
  },
  {
    name: "the parts of a scarecrow drive the dancers away",
    content: `${GROUND}<t3_bag x="150" y="410"/><t3_grass x="190" y="410"/><t3_hand1 x="230" y="410"/>
      <t3_fruit x="270" y="410"/><t3_hand2 x="310" y="410"/><t3_tribe x="480" y="430" id="1" myDensity="0"/>
      <chuchelo_shema x="450" y="190" id="1"/>${big(60)}`,
    steps: [
      { do: "walk", to: [330, 430] },
      { do: "wait", until: ["chuchelo_shema", "there"] },
      { do: "walk", to: [600, 430] },
    ],
  },
  {
    name: "a worm without a free hole feeds the plant",
    content: `<aBlock x="325" y="455" scaleX="13" scaleY="1.8" myDensity="0"/>
      <aBlock x="328" y="389" scaleX="1.52" scaleY="0.84" myDensity="0"/>
      <beach4_action x="250" y="410" id="1"/><eating_plant x="560" y="390" scaleX="-1" id="1" killing="0"/>
      ${friends(120, 410)}`,
    steps: [
      { who: "Mini", do: "walk", to: [55, 410] },
      { who: "Slim", do: "walk", to: [200, 410] },
      { who: "Slim", do: "jump", to: [325, 368] },
      { who: "Big", do: "walk", to: [190, 410] },
      { who: "Big", do: "jump", to: [325, 368] },
      { who: "Big", do: "walk", to: [450, 410], until: ["eating_plant", "state", "=", "killed"] },
    ],
  },
  {
    name: "three are too many for the bird's rock",
    content: `<aBlock x="150" y="345" scaleX="6" scaleY="3.2" myDensity="0"/>
      <mountain_island x="400" y="265" id="2" myDensity="0"/><rock_bird x="520" y="130" id="2" myDensity="0"/>
      <t7_area x="420" y="230" id="2"/>${friends(60, 265)}`,
    steps: [{ do: "walk", to: [420, 265], until: ["mountain_island", "y", ">", 500] }],
  },
  {
    name: "somebody walks to and fro",
    content: `${GROUND}<pirat1 x="400" y="412" rangeX="200"/>${big(60)}`,
    steps: [
      { do: "wait", until: ["pirat1", "x", "<", 210] },
      { do: "wait", until: ["pirat1", "x", ">", 390] },
    ],
  },
  {
    name: "who walks to and fro catches whom he meets",
    content: `${GROUND}<pirat1 x="400" y="412" rangeX="200"/>${big(270)}`,
    steps: [{ do: "wait", until: ["the end", "there"] }],
    isLost: true,
  },
  {
    name: "a crate from above beats the captain",
    content: `${GROUND}<aBlock x="250" y="319" scaleX="4" scaleY="0.28" myDensity="0"/>
      <box1 x="300" y="293" rotation="90" scaleX="0.8"/><pirat3 x="385" y="402" scaleX="-1" dieFrom="box1"/><wumbaBig x="200" y="290"/>`,
    steps: [{ do: "walk", to: [400, 312], until: ["pirat3", "state", "=", "killed"] }],
  },
  {
    name: "a crate beats nobody on whom it only leans, nor who has no weakness",
    content: `${GROUND}<box1 x="260" y="410" scaleX="0.8"/><pirat1 x="290" y="412"/>
      <pirat1 x="450" y="412" killing="0"/><box1 x="450" y="200"/>${big(60)}`,
    steps: [
      { do: "wait", until: ["box1#2", "y", ">", 340] },
      { do: "wait" },
      { do: "wait", until: ["pirat1", "state", "=", "stand"] },
      { do: "wait", until: ["pirat1#2", "state", "=", "stand"] },
    ],
  },
  {
    name: "a burr drives the guard from his place",
    content: `${GROUND}<burr x="150" y="419" speedK="1.2" collideMaskBits="65529"/>
      <tribesman4b x="400" y="414" dieFrom="burr"/>${big(60)}`,
    steps: [
      { do: "walk", to: [150, 430] },
      { do: "tap", on: "burr" },
      { do: "tap", on: "tribesman4b", until: ["tribesman4b", "state", "=", "go"] },
    ],
  },
  {
    name: "the dog chases whoever is not his friend",
    content: `${GROUND}<angry_dog x="200" y="412" dist="200"/><tribesman3 x="350" y="414"/>${big(60)}`,
    steps: [{ do: "wait", until: ["tribesman3", "state", "=", "killed"] }],
  },
  {
    name: "a dog is fooled into the plant's mouth, and the way is free",
    content: `${GROUND}<stone_plant_n1 x="400" y="430" autoOn="1" sound="0" myDensity="0"/>
      <angry_dog x="250" y="412" dist="0" rangeX="-180"/>${big(60)}`,
    steps: [
      { do: "wait", until: ["stone_plant_n1", "state", "=", "on"] },
      { do: "walk", to: [560, 430] },
    ],
  },
  {
    name: "a falling fruit lures the guard from his rock",
    content: `${GROUND}<aBlock x="174" y="306" scaleX="1.28" scaleY="1.76" myDensity="0" jumpingThrough="0"/>
      <fruit x="420" y="30" id="2" myDensity="1"/><tribesman5 x="172" y="246" id="2"/>${big(560)}`,
    steps: [{ do: "wait", until: ["tribesman5", "state", "=", "eat"] }],
  },
  {
    name: "a fruit that falls from low down lures nobody",
    content: `${GROUND}<aBlock x="174" y="306" scaleX="1.28" scaleY="1.76" myDensity="0" jumpingThrough="0"/>
      <fruit x="420" y="290" id="2" myDensity="1"/><tribesman5 x="172" y="246" id="2"/>${big(560)}`,
    steps: [
      { do: "wait", until: ["fruit", "y", ">", 400] },
      { do: "wait", until: ["tribesman5", "y", "<", 250] },
    ],
  },
  {
    name: "the turtle swims to and fro and carries",
    content: `<aBlock x="95" y="450" scaleX="3.8" scaleY="2" myDensity="0"/>
      <aKillingWater x="335" y="466" scaleX="5.8" scaleY="1.36" myDensity="0"/>
      <aBlock x="565" y="450" scaleX="3.4" scaleY="2" myDensity="0"/>
      <turtle x="243" y="413" dx="184" speed="0.8" rotate="1"/>${big(60, 400)}`,
    steps: [
      { do: "walk", to: [110, 400] },
      { do: "wait", until: ["turtle", "x", ">", 300] },
      { do: "wait", until: ["turtle", "x", "<", 260] },
      { do: "jump", to: [243, 400] },
      { do: "wait", until: ["wumbaBig", "x", ">", 400] },
      { do: "jump", to: [550, 400] },
    ],
  },
  {
    name: "nobody walks off the turtle into the sea, but on when it is across",
    content: `<aBlock x="95" y="450" scaleX="3.8" scaleY="2" myDensity="0"/>
      <aKillingWater x="335" y="466" scaleX="5.8" scaleY="1.36" myDensity="0"/>
      <aBlock x="565" y="450" scaleX="3.4" scaleY="2" myDensity="0"/>
      <turtle x="243" y="413" dx="186" speed="0.8" rotate="1"/><wumbaMini x="243" y="388"/>`,
    steps: [
      { do: "tap", to: [550, 400] },
      { do: "wait", until: ["wumbaMini", "x", ">", 540], within: 20 },
    ],
  },
  {
    name: "the turtle that waits across takes back who is sent back",
    content: `<aBlock x="95" y="450" scaleX="3.8" scaleY="2" myDensity="0"/>
      <aKillingWater x="335" y="466" scaleX="5.8" scaleY="1.36" myDensity="0"/>
      <aBlock x="565" y="450" scaleX="3.4" scaleY="2" myDensity="0"/>
      <turtle x="243" y="413" dx="186" speed="1.2" rotate="1" seats="2"/>
      <wumbaMini x="150" y="388"/>`,
    steps: [
      { do: "tap", to: [243, 395], until: ["turtle", "x", ">", 425], within: 20 },
      { do: "tap", to: [60, 400], until: ["wumbaMini", "x", "<", 150], within: 20 },
    ],
  },
  {
    name: "who stands on what moves goes with it",
    content: `<turtle x="200" y="313" dx="150" speed="1.5" rotate="1"/>${friends(158, 300)}
      <lift_e x="500" y="300" dy="-100" auto="1"/><box1 x="490" y="281"/>`,
    steps: [
      { do: "wait", until: ["turtle", "x", ">", 340] },
      { do: "wait", until: ["turtle", "x", "<", 210] },
      { do: "wait", until: ["turtle", "x", ">", 340] },
      { do: "wait", until: ["wumbaBig", "y", "<", 280] },
      { do: "wait", until: ["wumbaSlim", "y", "<", 291] },
      { do: "wait", until: ["wumbaMini", "y", "<", 290] },
      { do: "wait", until: ["box1", "y", "<", 280] },
    ],
  },
  {
    name: "friends float on a lake, others drown",
    content: `<aBlock x="165" y="465" scaleX="6.6" scaleY="1.4" myDensity="0"/>
      <aBlock x="410" y="490" scaleX="3.2" scaleY="0.4" myDensity="0"/>
      <lake x="410" y="463" scaleX="3.2" scaleY="0.68" myDensity="0"/>
      <tribesman3 x="420" y="400"/>${big(60)}`,
    steps: [
      { do: "wait", until: ["tribesman3", "state", "=", "killed"] },
      { do: "walk", to: [400, 446] },
    ],
  },
  {
    name: "deep water is the end",
    content: `<aBlock x="95" y="450" scaleX="3.8" scaleY="2" myDensity="0"/>
      <aKillingWater x="335" y="466" scaleX="5.8" scaleY="1.36" myDensity="0"/>${big(300, 400)}`,
    steps: [{ do: "wait" }],
    isLost: true,
  },
  {
    name: "prickles knock back",
    content: `${GROUND}<prickles1 x="300" y="430" myDensity="0"/>${big(60)}`,
    steps: [
      { do: "walk", to: [140, 430] },
      { do: "jump", to: [300, 430] },
      { do: "wait", until: ["wumbaBig", "x", "<", 250] },
    ],
  },
  {
    name: "a stick breaks under whoever walks on it",
    content: `<aBlock x="100" y="430" scaleX="4" scaleY="2.8" myDensity="0"/>
      <aBlock x="260" y="457.5" scaleX="2.4" scaleY="1.7" myDensity="0"/>
      <aBlock x="395" y="430" scaleX="3" scaleY="2.8" myDensity="0"/>
      <stickBig_n2 x="260" y="360" myDensity="0"/>${big(60, 360)}`,
    steps: [{ do: "walk", to: [260, 415] }],
  },
  {
    name: "a boat leaves with all three",
    content: `<aBlock x="170" y="460" scaleX="6.8" scaleY="1.6" myDensity="0"/>
      <aKillingWater x="495" y="471" scaleX="6.2" scaleY="1.16" myDensity="0"/>
      <boat x="400" y="420" dy="-180"/>${friends(60, 420)}`,
    steps: [{ do: "walk", to: [400, 420], until: ["boat", "y", "<", 245] }],
  },
];

/**
 * In pixels, the width of a level. A place at x goes to 650 - x, so 60 becomes 590 and the middle,
 * 325, stays. The same number serves the content, the targets of steps and the bounds on x, and
 * that keeps them in line with each other.
 */
const WIDTH = 650;
/** A console's arrows always lie in the same row, up and down in its middle. */
const CONSOLE = { y: 466, middle: 232, upAndDown: 66 };
/**
 * The attributes that have a left and a right. The word boundary and the `="` make a name match
 * only as a whole: the "x" at the end of `max="1"` is left alone, and so are `rotate` and
 * `myFixedRotation`. Another attribute that points sideways has to be added here, or it keeps its
 * direction in the mirror. The pattern is global and shared, which does no harm with `replace`, as
 * that begins at the start of each string; `test` or `exec` would remember where they stopped.
 */
const SIDEWAYS = /\b(x|scaleX|rotation|dx|rangeX)="([^"]+)"/g;

/** The same level as in a mirror, and what the player does in it. */
export function mirrored({ name, content, steps, isLost }: ElementLevel): ElementLevel {
  // Takes one element at a time, so that the next lines can decide for each whether it lacks a
  // `scaleX`. The pattern runs from "<" and a name to the next ">", across line breaks too; the
  // text between elements is kept. For example, `<lever x="200" y="430" id="1"/>` comes out as
  // `<lever scaleX="-1" x="450" y="430" id="1"/>`.
  const turned = content.replace(/<\w+[^>]*>/g, (element) => {
    // Matches the big, the slim and the mini one by the beginning they share. They are moved to
    // the other side but are not given a `scaleX`, so the mirrored content does not say that they
    // are turned. One that had a `scaleX` of its own would still have it negated below.
    const isHero = element.startsWith("<wumba");
    // An element without a `scaleX` has nothing that could be negated: it would change its place
    // but look the same way as before. So it first gets one of 1, put in at the first space, right
    // behind the name, and the next step makes that -1. The test before it keeps an element from
    // having the attribute twice.
    const whole =
      isHero || /scaleX=/.test(element) ? element : element.replace(" ", ' scaleX="1" ');
    // All matches in the element are replaced in one pass, so a value that has just been mirrored
    // is not met again. The callback gets the whole match first, which it does not need, then the
    // name and the text between the quotes.
    return whole.replace(SIDEWAYS, (_, key: string, value: string) => {
      // Only `x` is a place, and is counted from the other edge: 157.5 becomes 492.5. The others
      // are directions, distances or factors and just change their sign: a `rotation` of -25
      // becomes 25, a `dx` of -64 becomes 64, a `scaleX` of 1.3 becomes -1.3. If `dx` were treated
      // as a place, a block that slides 64 to the left would be sent 714 to the right. A value has
      // to be a plain number, as anything else would be written back as NaN.
      return `${key}="${key === "x" ? WIDTH - Number(value) : -Number(value)}"`;
    });
  });
  // `map` also hands over the index and the list, which `mirroredStep` ignores because it takes
  // one parameter; a second, optional one would silently receive the index. Mirroring a level
  // twice brings places and steps back to where they were, but the name then has its ending twice
  // and the added `scaleX` stays, as 1.
  return { name: `${name}, mirrored`, content: turned, steps: steps.map(mirroredStep), isLost };
}

/**
 * Reflects one step. A walk to [450, 430] until the big one's x is above 270 becomes a walk to
 * [200, 430] until it is below 380: the bound moves to the other side, and so the comparison has
 * to turn round with it. Heights, states, and whether something is there or gone are the same in a
 * mirror, and those conditions are passed on as they are.
 */
function mirroredStep(step: Step): Step {
  // Any of the three may be missing, and each is checked before it is used. A condition can also
  // be as short as ["small_stone", "there"]; its second entry is then not "x", so its missing
  // fourth entry is never read.
  const { to, by, until } = step;
  // A mirrored wheel raises a lift when it is turned the other way; a cart goes the other way by itself.
  const isCart = until?.[1] === "x";
  // The old step is spread first, so that what follows replaces its values; the other way round
  // the old ones would win. `who`, `do`, `on` and `within` come through unchanged. Turning by 360
  // until the lift's y is below 390 becomes turning by -360 with the same condition, while 720
  // until the tank's x is below 125 stays 720, now until it is above 525. A condition on x has to
  // use "<" or ">", since whatever is not "<" is turned into "<".
  return {
    ...step,
    to: to && [to[1] === CONSOLE.y ? mirroredArrow(to[0]) : WIDTH - to[0], to[1]],
    by: by && !isCart ? -by : by,
    until:
      until?.[1] === "x" ? [until[0], "x", until[2] === "<" ? ">" : "<", WIDTH - until[3]] : until,
  };
}

/**
 * The console lies at the same place on the screen in a mirrored level, so its arrows are not
 * reflected about the level's middle but about its own. Left and right change places: 331 becomes
 * 133, and 133 becomes 331. With 650 - x, 331 would become 319, which is still on the right side
 * of the console.
 */
function mirroredArrow(x: number): number {
  // `middle` is the axis of the reflection, and `upAndDown` is how far to each side of it the two
  // arrows reach that must not be swapped.
  const { middle, upAndDown } = CONSOLE;
  // Up stays up in a mirror, so an x from above 166 to below 298 is kept: 265 is 33 from the
  // middle and remains 265. From 66 on it counts as sideways and goes to 464 - x. The distance to
  // the middle is the same before and after, so doing this twice gives the first x again.
  return Math.abs(x - middle) < upAndDown ? x : 2 * middle - x;
}
