import type { LibraryTable } from "./LibraryTable";

export const WumbasLib: LibraryTable = {
  name: "WumbasLib",
  id: "__b038ae306ee4e6450973d56fe59bf68b",
  symbols: {
    continued_mc: {},
    edit_btn_clip: { scripts: { 1: "stop" } },
    /** Element: PhysicsMovie. */
    el_aBamboo: {},
    /** Element: PhysicsMovie. */
    el_aBlock: {},
    /** Element: PhysicsMovie. */
    el_aBlockR: {},
    /** Element: PhysicsLift. */
    el_airship: {},
    /** Element: KillingWater. */
    el_aKillingWater: {},
    /** Element: Ladder. */
    el_aLadder: {},
    /** Element: AngryDog. */
    el_angry_dog: { children: ["in_mc"] },
    /** Element: PhysicsCharNotThrough. */
    el_aNotThrough: {},
    /** Element: SoundElement. */
    el_aSound: {},
    /** Element: PhysicsSwitcher. */
    el_aSwitch: {},
    /** Element: PhysicsWater. */
    el_aWater: {},
    /** Element: PhysicsMovie. */
    el_b3_ground: {},
    /** Element: HeavyBasket. */
    el_b6_basket: {},
    /** Element: ItemThrow. */
    el_b6_stone1: {},
    /** Element: ItemThrow. */
    el_b6_stone2: {},
    /** Element: PhysicsMovie. */
    el_bamboo: {},
    /** Element: PhysicsMovie. */
    el_bamboo2: {},
    /** Element: PhysicsMovieDecor. */
    el_bat: {},
    /** Element: AnimBeach3. */
    el_beach3_action: { scripts: { 1: "stop" } },
    /** Element: AnimBeach4. */
    el_beach4_action: {
      children: ["fruit_mc", "hit1", "hit2", "hit3", "worm_mc"],
      scripts: { 1: "stop" },
    },
    /** Element: Bear. */
    el_bear: { children: ["in_mc"] },
    /** Element: PhysicsMovieDecor. */
    el_beetle_gorilla: {},
    /** Element: PhysicsLift. */
    el_bigLift_e: {},
    /** Element: PhysicsMorph. */
    el_bigStone_e: { children: ["in_mc"] },
    /** Element: PhysicsMovieDecor. */
    el_bird_e: { children: ["in_mc"] },
    /** Element: PhysicsMoving1. */
    el_block_bird_m6: { children: ["in_mc"] },
    /** Element: PhysicsMoving1. */
    el_block_m5: {},
    /** Element: PhysicsMoving1. */
    el_block_m6: { children: ["in_mc"] },
    /** Element: PhysicsMoving1. */
    el_block_n5: { children: ["in_mc"] },
    /** Element: BasketToExit. */
    el_boat: {},
    /** Element: PhysicsBorder. */
    el_border_for_all: {},
    /** Element: WoodBlock. */
    el_box1: {},
    /** Element: WoodBlock. */
    el_box2: {},
    /** Element: WoodBlock. */
    el_box3: {},
    /** Element: WoodBlock. */
    el_box4: {},
    /** Element: WoodBlock. */
    el_box5: {},
    /** Element: WoodBlock. */
    el_box6: {},
    /** Element: WoodBlock. */
    el_box7: {},
    /** Element: WoodBlock. */
    el_box_l4: {},
    /** Element: WoodBlock. */
    el_boxStarFish: {},
    /** Element: ItemThrow. */
    el_burr: {},
    /** Element: WoodBlock. */
    el_cask: {},
    /** Element: PhysicsTrampoline. */
    el_caterpillar: { children: ["in_mc"] },
    /** Element: Cell. */
    el_cell: { children: ["inner_mc"], scripts: { 1: "stop" } },
    /** Element: ChainPirat. */
    el_chain_pirat: { scripts: { 1: "stop" } },
    /** Element: PhysicsLift. */
    el_chainLift: {},
    /** Element: CheckPoints. */
    el_checkPointsN6: {},
    /** Element: PhysicsMovieDecor. */
    el_chuchelo_shema: {
      children: ["dotted_line", "t3_bag", "t3_fruit", "t3_grass", "t3_hand1", "t3_hand2"],
    },
    /** Element: PhysicsMovieDecor. */
    el_decorations3: {},
    /** Element: PhysicsMovieDecor. */
    el_decorations4: {},
    /** Element: PhysicsMovieDecor. */
    el_decorations5: {},
    /** Element: CharacterOther. */
    el_duck_bill: { children: ["in_mc"] },
    /** Element: EatingPlant. */
    el_eating_plant: { children: ["in_mc"] },
    /** Element: Frog. */
    el_frog: { children: ["in_mc"] },
    /** Element: PhysicsMovie. */
    el_fruit: {},
    /** Element: PhysicsSwitcher. */
    el_fruit_lever: { scripts: { 1: "stop" } },
    /** Element: PhysicsMovie. */
    el_fruit_tank_line: { children: ["p1", "p2", "p3", "p4", "p5", "p6"] },
    /** Element: PhysicsMovieDecor. */
    el_fruits: { children: ["zone_mc"] },
    /** Element: PhysicsLift. */
    el_gate: { children: ["in_mc"] },
    /** Element: PhysicsMovieDecor. */
    el_gate_back: {},
    /** Element: Generator. */
    el_generator: {},
    /** Element: RollingWheel. */
    el_giant_wheel: {},
    /** Element: CharacterOther. */
    el_gorilla: { children: ["in_mc", "shootLine_mc"] },
    /** Element: PhysicsMovie. */
    el_groundFon1: {},
    /** Element: PhysicsGroundsGroup. */
    el_groupGround: {},
    /** Element: JumpPoint. */
    el_jumpPoint: {},
    /** Element: PhysicsSwitcher. */
    el_keySwitch: {},
    /** Element: Ladder. */
    el_ladder: {},
    /** Element: Ladder. */
    el_ladder2: {},
    /** Element: Ladder. */
    el_ladder3: {},
    /** Element: Ladder. */
    el_ladder4: {},
    /** Element: Ladder. */
    el_ladder_night: {},
    /** Element: Ladder. */
    el_ladder_v: {},
    /** Element: Ladder. */
    el_ladderSmall_night: {},
    /** Element: PhysicsWater2. */
    el_lake: { scripts: { 1: "stop" } },
    /** Element: PhysicsWater2. */
    el_lake_beach3: {},
    /** Element: PhysicsSwitcher. */
    el_lever: { children: ["hit_mc"], scripts: { 1: "stop" } },
    /** Element: PhysicsSwitcher. */
    el_lever2: {},
    /** Element: PhysicsSwitcher. */
    el_lever_night: {},
    /** Element: PhysicsSwitcher. */
    el_lever_nophys: { children: ["hit_mc"], scripts: { 1: "stop" } },
    /** Element: Ladder. */
    el_liana: {},
    /** Element: PhysicsLift. */
    el_lift_e: {},
    /** Element: MountainBlock. */
    el_m1_1: { children: ["in_mc"], scripts: { 1: "stop" } },
    /** Element: MountainBlock. */
    el_m1_2: { children: ["in_mc"] },
    /** Element: MountainBlock. */
    el_m1_3: { children: ["in_mc"] },
    /** Element: Fountain. */
    el_m_fountain: {},
    /** Element: PhysicsDontTouch. */
    el_m_prickles: {},
    /** Element: PhysicsMovie. */
    el_mountain_island: {},
    /** Element: PhysicsLift. */
    el_mountain_lift: {},
    /** Element: AppearingLift. */
    el_mushroom: { scripts: { 9: "stop" } },
    /** Element: AppearingLift. */
    el_mushroom_pale: { scripts: { 9: "stop" } },
    /** Element: RopeStone. */
    el_n5_rope_stone: { children: ["hit_mc"] },
    /** Element: Octopus. */
    el_octopus: { scripts: { 68: "stop" } },
    /** Element: Octopus. */
    el_octopus2: { scripts: { 68: "stop" } },
    /** Element: CharacterOther. */
    el_pirat1: { children: ["in_mc", "up_mc"] },
    /** Element: Pirat2. */
    el_pirat2: { children: ["in_mc"] },
    /** Element: CharacterOther. */
    el_pirat3: { children: ["in_mc", "shootLine_mc", "up_mc"] },
    /** Element: CharacterOther. */
    el_pirat_chair: { children: ["in_mc"] },
    /** Element: CharacterOther. */
    el_pirat_n: { children: ["in_mc", "shootLine_mc"] },
    /** Element: EatingPlant. */
    el_plant1_n1: { children: ["in_mc"] },
    /** Element: EatingPlant. */
    el_plant_eat_stone: { children: ["in_mc"] },
    /** Element: PhysicsLift. */
    el_plate1_m4: { children: ["in_mc"] },
    /** Element: PhysicsLift. */
    el_plate1new_m4: { children: ["in_mc"] },
    /** Element: PhysicsLift. */
    el_plate2_m4: { children: ["in_mc"] },
    /** Element: PhysicsMovie. */
    el_plate2_n2: {},
    /** Element: PhysicsLift. */
    el_plate2new_m4: { children: ["in_mc"] },
    /** Element: PhysicsMovie. */
    el_plate_b6: {},
    /** Element: PhysicsLift. */
    el_plate_e: { children: ["in_mc"] },
    /** Element: PhysicsLift. */
    el_plate_e_: { children: ["in_mc"] },
    /** Element: PhysicsLift. */
    el_plate_m5: { children: ["in_mc"] },
    /** Element: PhysicsMoving. */
    el_platform_stone: {},
    /** Element: PhysicsMovie. */
    el_platformForBox: {},
    /** Element: PhysicsMovie. */
    el_pr1: {},
    /** Element: PhysicsMovie. */
    el_pr2: {},
    /** Element: PhysicsMovie. */
    el_pr3: {},
    /** Element: PhysicsMovie. */
    el_pr4: {},
    /** Element: PhysicsMovie. */
    el_pr5: {},
    /** Element: PhysicsDontTouch. */
    el_prickles1: {},
    /** Element: PhysicsDontTouch. */
    el_prickles2: {},
    /** Element: Pult. */
    el_pult: { scripts: { 1: "stop" } },
    /** Element: PhysicsMovie. */
    el_railing_n3: {},
    /** Element: River. */
    el_river: { children: ["hit_mc"], scripts: { 1: "stop" } },
    /** Element: PhysicsMovie. */
    el_rock_bird: { children: ["in_mc"] },
    /** Element: SpecialAction. */
    el_ship_key: {},
    /** Element: SlingShot. */
    el_slingshot: { children: ["base_mc", "i_mc", "tip_click_mc", "tip_target_mc"] },
    /** Element: SlingShot. */
    el_slingshot_fr: { children: ["base_mc", "i_mc", "tip_click_mc", "tip_target_mc"] },
    /** Element: HeavyBasket. */
    el_small_m_lift: {},
    /** Element: Spider. */
    el_small_spider: { children: ["in_mc"], scripts: { 1: "stop" } },
    /** Element: SlingShotStone. */
    el_small_stone: { children: ["in_mc"] },
    /** Element: ItemThrow. */
    el_small_stone_self: {},
    /** Element: PhysicsMovieDecor. */
    el_spider_frog: { scripts: { 1: "stop" } },
    /** Element: PhysicsTrampoline. */
    el_spring_n: { children: ["in_mc"] },
    /** Element: PhysicsMovie. */
    el_stairs: {},
    /** Element: PhysicsMovie. */
    el_stick_bridge_e: {},
    /** Element: PhysicsMorph. */
    el_stickBig_n2: { children: ["in_mc", "mc1", "mc2", "mc3"], scripts: { 1: "stop" } },
    /** Element: PhysicsSwing. */
    el_stickSwing_n1: {},
    /** Element: Stone. */
    el_stone: {},
    /** Element: Stone. */
    el_stone1_m2: {},
    /** Element: Stone. */
    el_stone1_m3: {},
    /** Element: Stone. */
    el_stone1_m5: {},
    /** Element: Stone. */
    el_stone1_n1: {},
    /** Element: Stone. */
    el_stone1_n2: {},
    /** Element: Stone. */
    el_stone1_tribesman5: {},
    /** Element: Stone. */
    el_stone2: {},
    /** Element: Stone. */
    el_stone2_n2: {},
    /** Element: Stone. */
    el_stone3: {},
    /** Element: Stone. */
    el_stone3_n2: {},
    /** Element: Stone. */
    el_stone4_n2: {},
    /** Element: Stone. */
    el_stone7_e: {},
    /** Element: PhysicsMorph. */
    el_stone_001_n3: { children: ["in_mc"] },
    /** Element: PhysicsMorph. */
    el_stone_002_n3: { children: ["in_mc"] },
    /** Element: PhysicsMorph. */
    el_stone_003_n3: { children: ["in_mc"] },
    /** Element: PhysicsMorph. */
    el_stone_004_n3: { children: ["in_mc"] },
    /** Element: PhysicsMoving. */
    el_stone_1: {},
    /** Element: MountainBlock. */
    el_stone_fall1: { children: ["in_mc"] },
    /** Element: MountainBlock. */
    el_stone_fall2: { children: ["in_mc"] },
    /** Element: MountainBlock. */
    el_stone_fall3: { children: ["in_mc"] },
    /** Element: Night1Switcher. */
    el_stone_plant_n1: { children: ["hit_mc"], scripts: { 1: "stop" } },
    /** Element: PhysicsSwitcher. */
    el_stone_wall: { children: ["hit_mc"] },
    /** Element: PhysicsLift. */
    el_stoneLift_e: {},
    /** Element: Stranger. */
    el_stranger_e: {},
    /** Element: PhysicsSwing. */
    el_swing: {},
    /** Element: PhysicsSwitcher. */
    el_switch: { children: ["insideMc"] },
    /** Element: SpecialAction. */
    el_t3_bag: {},
    /** Element: Cell. */
    el_t3_cell: { scripts: { 1: "stop" } },
    /** Element: SpecialAction. */
    el_t3_fruit: {},
    /** Element: SpecialAction. */
    el_t3_grass: {},
    /** Element: SpecialAction. */
    el_t3_hand1: {},
    /** Element: SpecialAction. */
    el_t3_hand2: {},
    /** Element: Tribe3. */
    el_t3_tribe: { scripts: { 1: "stop" } },
    /** Element: PhysicsMovie. */
    el_t4_plate: { children: ["down_mc"] },
    /** Element: PhysicsMovie. */
    el_t6_plate1: {},
    /** Element: AppearingLift. */
    el_t6_plate2: { scripts: { 1: "gotoAndStop(totalFrames)", 25: "stop" } },
    /** Element: RopeStone. */
    el_t6_rope_stone: { children: ["hit_mc"], scripts: { 1: "stop" } },
    /** Element: BadAreaT7. */
    el_t7_area: {},
    /** Element: MovingTank. */
    el_tank: { children: ["gear_mc"] },
    /** Element: MovingTank. */
    el_tank_fruit: { children: ["gear_mc"] },
    /** Element: PhysicsSwitcher. */
    el_target_e: {},
    /** Element: Tip. */
    el_tip_jump: {},
    /** Element: Tip. */
    el_tip_shema1: {},
    /** Element: Tip. */
    el_tip_shema1_mini: {},
    /** Element: Tip. */
    el_tip_shema2: {},
    /** Element: Tip. */
    el_tip_shema3: {},
    /** Element: Tip. */
    el_tip_through: {},
    /** Element: Tip. */
    el_tip_wheel: {},
    /** Element: PhysicsMovieDecor. */
    el_torch: {},
    /** Element: TreeFalling. */
    el_tree_falling_e: { children: ["a1", "a2", "a3", "a5", "in_mc"] },
    /** Element: PhysicsSwitcher. */
    el_tribe_lever: { scripts: { 1: "stop" } },
    /** Element: CharacterOther. */
    el_tribesman2: { children: ["in_mc"] },
    /** Element: CharacterOther. */
    el_tribesman3: { children: ["in_mc"] },
    /** Element: CharacterOther. */
    el_tribesman4: { children: ["in_mc", "shootLine_mc"] },
    /** Element: CharRunAway. */
    el_tribesman4b: { children: ["in_mc"] },
    /** Element: CharToFruit. */
    el_tribesman5: { children: ["in_mc"] },
    /** Element: CharacterOther. */
    el_tribesman_target: { children: ["in_mc"] },
    /** Element: PhysicsMoving. */
    el_turtle: {},
    /** Element: WakeUpSwitch. */
    el_wakeUpSwitch: { scripts: { 1: "stop" } },
    /** Element: PhysicsWater. */
    el_water: {},
    /** Element: WaterN. */
    el_water_n: {},
    /** Element: PhysicsMovie. */
    el_water_tank_line: {},
    /** Element: PhysicsMovie. */
    el_wedge: {},
    /** Element: PhysicsWheel. */
    el_wheel2_tribe: {},
    /** Element: PhysicsWheel. */
    el_wheel_tribe: {},
    /** Element: PhysicsMovie. */
    el_wood_platform1_t1: {},
    /** Element: PhysicsMovie. */
    el_wood_platform2_t1: {},
    /** Element: PhysicsLift. */
    el_woodLift_e: {},
    /** Element: CharacterHero. */
    el_wumbaBig: { children: ["in_mc", "point_mc"] },
    /** Element: CharacterHero. */
    el_wumbaMini: { children: ["in_mc", "point_mc"] },
    /** Element: CharacterHero. */
    el_wumbaSlim: { children: ["in_mc", "point_mc", "up_mc"] },
    physCircle: {},
    physRect: {},
    physCircle8: { children: ["p1", "p2", "p3", "p4", "p5", "p6", "p7", "p8"] },
    physHalfCircle: { children: ["p1", "p2", "p3", "p4", "p5", "p6"] },
    physTrapecia: { children: ["p1", "p2", "p3", "p4"] },
    physTrapecia2: { children: ["p1", "p2", "p3", "p4"] },
    physTriangle: { children: ["p1", "p2", "p3"] },
    physOctagon: {},
    physOval: {},
    ClipGame: { children: ["game_border"] },
    GameMask: {},
    ClipLevel: {},
    ClipWorkZone: {},
    level_fon_clip: { scripts: { 1: "stop" } },
    level_fore_clip: { scripts: { 1: "stop" } },
    ClipScreenMap: {},
    level_button: { children: ["numberTxt"] },
    mc_pult: { children: ["in_mc"] },
    mc_leaves: { children: ["in_mc"] },
    wumbaBigAnim: { children: ["in_mc", "zone_mc"], scripts: { 1: "stop" } },
    wumbaMiniAnim: { children: ["in_mc"], scripts: { 1: "stop" } },
    wumbaSlimAnim: { children: ["in_mc"], scripts: { 1: "stop" } },
    wumbaSlimUpper: {},
    ClipEditPanel: {
      children: [
        "del_btn",
        "dens_mc",
        "depthMinus_btn",
        "depthPlus_btn",
        "fon_btn",
        "prop_txt",
        "property_txt",
        "rot_txt",
        "under_mc",
        "xToY_btn",
        "xs_txt",
        "yToX_btn",
        "ys_txt",
      ],
    },
    frog_fake: { children: ["in_mc"] },
    mc_mainScreen: { children: ["play_btn"] },
    mc_mainScreen2: { children: ["play_btn"] },
    mcCheckPoint: {},
    mcShootLine: {},
    char_rect: {},
    border_level_clip: {},
    btn_old: {},
    level1: {},
    btn_close: { base: "SimpleButton" },
    mc_alphaBtn: { base: "SimpleButton" },
    Font1: { base: "Font" },
    "WumbasLib_fla.bear_416": { children: ["in_mc"], scripts: { 1: "stop" } },
    "WumbasLib_fla.cvetok3n___673": { scripts: { 1: "stop" } },
    "WumbasLib_fla.eating_plant_in_356": { children: ["flower_mc"], scripts: { 1: "stop" } },
    "WumbasLib_fla.frog_in_498": { children: ["in_mc"], scripts: { 1: "stop" } },
    "WumbasLib_fla.pirat1_in_287": { scripts: { 1: "stop" } },
    "WumbasLib_fla.pirat3_in_298": { children: ["shooting_mc"], scripts: { 1: "stop" } },
    "WumbasLib_fla.pirat4chair_in_276": { scripts: { 1: "stop" } },
    "WumbasLib_fla.plant_eat_stone_620": { scripts: { 1: "stop" } },
    "WumbasLib_fla.rogatka2_528": { scripts: { 1: "stop" } },
    "WumbasLib_fla.stone_tr2_529": { scripts: { 1: "stop" } },
    "WumbasLib_fla.tribesman5_479": { scripts: { 1: "stop" } },
    "WumbasLib_fla.ab_under_water_847": { scripts: { 50: "stop" } },
    "WumbasLib_fla.bird_fll_921": { scripts: { 66: "stop" } },
    "WumbasLib_fla.br_fr2_530": { scripts: { 29: "stop" } },
    "WumbasLib_fla.chel_stone_476": { scripts: { 58: "stop" } },
    "WumbasLib_fla.chel_stonexx_466": { scripts: { 98: "stop" } },
    "WumbasLib_fla.cherv_rasten_360": { scripts: { 65: "stop" } },
    "WumbasLib_fla.chuchelo_fall_563": { scripts: { 48: "stop" } },
    "WumbasLib_fla.cvetok_wumba1_2_364": { scripts: { 56: "stop" } },
    "WumbasLib_fla.cvetok_wumba2_2_362": { scripts: { 56: "stop" } },
    "WumbasLib_fla.cvetok_wumba3_2_366": { scripts: { 56: "stop" } },
    "WumbasLib_fla.gl_kt2_copy2_895": { scripts: { 161: "stop" } },
    "WumbasLib_fla.gorilla2_864": { scripts: { 57: "stop" } },
    "WumbasLib_fla.gorilla_small_866": { scripts: { 10: "stop" } },
    "WumbasLib_fla.gusenicacopy2_354": { scripts: { 9: "stop" } },
    "WumbasLib_fla.gusenicacopy_353": { scripts: { 9: "stop" } },
    "WumbasLib_fla.key_open_758": { scripts: { 10: "stop" } },
    "WumbasLib_fla.kletka2copy_553": { scripts: { 5: "stop" } },
    "WumbasLib_fla.kontr3_fall_302": { scripts: { 53: "stop" } },
    "WumbasLib_fla.kontr3gw_307": { scripts: { 63: "stop" } },
    "WumbasLib_fla.liana_337": { scripts: { 33: "stop" } },
    "WumbasLib_fla.men_tribe_run_460": { scripts: { 41: "stop" } },
    "WumbasLib_fla.ogn_565": { scripts: { 17: "stop" } },
    "WumbasLib_fla.pirat_292": { scripts: { 39: "stop" } },
    "WumbasLib_fla.pirat_wumb_sm_666": { scripts: { 30: "stop" } },
    "WumbasLib_fla.polivalka_empty__723": { scripts: { 9: "stop" } },
    "WumbasLib_fla.polivalka_empty_out_731": { scripts: { 27: "stop" } },
    "WumbasLib_fla.polivalka_wat_out_730": { scripts: { 27: "stop" } },
    "WumbasLib_fla.polivalka_water_728": { scripts: { 11: "stop" } },
    "WumbasLib_fla.ptica_vilet7tr_518": { scripts: { 64: "stop" } },
    "WumbasLib_fla.ptica_vilet_330": { scripts: { 158: "stop" } },
    "WumbasLib_fla.rast_box___711": { scripts: { 14: "stop" } },
    "WumbasLib_fla.rast_eat__624": { scripts: { 27: "stop" } },
    "WumbasLib_fla.stick2_695": { scripts: { 45: "stop" } },
    "WumbasLib_fla.stone_1_m1_2copy_608": { scripts: { 32: "stop" } },
    "WumbasLib_fla.stone_2_m1_2copy_616": { scripts: { 27: "stop" } },
    "WumbasLib_fla.stone_3_m1_2copy_612": { scripts: { 12: "stop" } },
    "WumbasLib_fla.stone_to_fall1_807": { scripts: { 28: "stop" } },
    "WumbasLib_fla.stone_to_fall2_811": { scripts: { 28: "stop" } },
    "WumbasLib_fla.stones_3__815": { scripts: { 26: "stop" } },
    "WumbasLib_fla.stones_3c2_795": { scripts: { 34: "stop" } },
    "WumbasLib_fla.tribesman2_wumbbig_432": { scripts: { 13: "stop" } },
    "WumbasLib_fla.tribesman2_wumbsm_433": { scripts: { 14: "stop" } },
    "WumbasLib_fla.tribesman2_wumbsr_434": { scripts: { 13: "stop" } },
    "WumbasLib_fla.tribesman3_p_big_446": { scripts: { 30: "stop" } },
    "WumbasLib_fla.tribesman3_p_sm_448": { scripts: { 30: "stop" } },
    "WumbasLib_fla.tribesman3_p_sr_444": { scripts: { 30: "stop" } },
    "WumbasLib_fla.tribesman5_fruit_eat_488": { scripts: { 70: "stop" } },
    "WumbasLib_fla.tribesman_runawaycopy_463": { scripts: { 27: "stop" } },
    "WumbasLib_fla.tribesman_wumbdl_469": { scripts: { 30: "stop" } },
    "WumbasLib_fla.tribesman_wumbsm_471": { scripts: { 30: "stop" } },
    "WumbasLib_fla.tribesman_wumbtls_470": { scripts: { 24: "stop" } },
    "WumbasLib_fla.water45_372": { scripts: { 44: "stop" } },
    "WumbasLib_fla.wumba2_look_ladder2_67": { scripts: { 3: "stop" } },
    "WumbasLib_fla.wumba5_look_ladder2_156": { scripts: { 3: "stop" } },
    "WumbasLib_fla.zubi_zhcopy2_412": { scripts: { 8: "stop" } },
    "WumbasLib_fla.zubi_zhcopy_414": { scripts: { 18: "stop" } },
    "WumbasLib_fla.\u043a\u043b\u0435\u0442\u043a\u0430_\u043b\u043e\u043c\u0430\u0435\u0442\u0441\u044f_255":
      { scripts: { 16: "stop" } },
    "WumbasLib_fla.\u043f\u0438\u0440\u0430\u0442_\u0432_\u043a\u04402copy_285": {
      scripts: { 20: "stop" },
    },
    "WumbasLib_fla.\u0446\u0435\u043f\u044c\u0441\u043f\u0438\u0440\u0430\u0442\u043e\u043ccopy_258":
      { scripts: { 16: "stop" } },
    "WumbasLib_fla.black_bear_eat_422": { scripts: { 113: "gotoAndPlay(62)" } },
    "WumbasLib_fla.black_bear_gl2_423": { scripts: { 80: "gotoAndPlay(34)" } },
    "WumbasLib_fla.cvetok_wumba1_365": { scripts: { 47: "gotoAndPlay(11)" } },
    "WumbasLib_fla.cvetok_wumba1m___681": { scripts: { 47: "gotoAndPlay(11)" } },
    "WumbasLib_fla.cvetok_wumba2_363": { scripts: { 47: "gotoAndPlay(11)" } },
    "WumbasLib_fla.cvetok_wumba2m___680": { scripts: { 47: "gotoAndPlay(11)" } },
    "WumbasLib_fla.cvetok_wumba3_367": { scripts: { 47: "gotoAndPlay(11)" } },
    "WumbasLib_fla.cvetok_wumba3m___676": { scripts: { 47: "gotoAndPlay(11)" } },
    "WumbasLib_fla.kontr3_stars_303": { scripts: { 18: "gotoAndPlay(3)" } },
    "WumbasLib_fla.pauk_down_544": { scripts: { 147: "gotoAndPlay(119)" } },
    "WumbasLib_fla.pirat_stars_293": { scripts: { 24: "gotoAndPlay(5)" } },
    "WumbasLib_fla.water_m2_599": { scripts: { 16: "gotoAndPlay(8)" } },
    "WumbasLib_fla.wumba2_afraid_49": { scripts: { 14: "gotoAndPlay(8)" } },
    "WumbasLib_fla.wumba2_sleep_44": { scripts: { 83: "gotoAndPlay(44)" } },
    "WumbasLib_fla.wumba4_afraid_97": { scripts: { 17: "gotoAndPlay(11)" } },
    "WumbasLib_fla.wumba4_look_ladder_107": { scripts: { 72: "gotoAndPlay(6)" } },
    "WumbasLib_fla.wumba4_sleep_89": { scripts: { 81: "gotoAndPlay(35)" } },
    "WumbasLib_fla.wumba5_ill_125": { scripts: { 18: "gotoAndPlay(5)" } },
    "WumbasLib_fla.wumba5_sleep_127": { scripts: { 82: "gotoAndPlay(41)" } },
    "WumbasLib_fla.\u043f\u0438\u0440\u0430\u0442_\u043f\u0440\u043e\u0441\u043d\u0443\u043b\u0441\u044f_754":
      { scripts: { 41: "gotoAndPlay(10)" } },
    "WumbasLib_fla.utkonos_fruct_902": { scripts: { 1: "gotoAndPlay(5)" } },
    "WumbasLib_fla.utkonos_jump_906": { scripts: { 1: "gotoAndPlay(5)" } },
    "WumbasLib_fla.worm_up_340": { scripts: { 53: "stop", 138: "stop", 216: "stop" } },
    "WumbasLib_fla.cvetok_357": { scripts: { 13: "" } },
  },
};
