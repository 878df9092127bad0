/*
 * Turns the theme's parameter files into the looks of the controls, and makes their views.
 * Construction reads the files and looks up the values of each kind of control and of the margins,
 * so a missing parameter shows then and not when a control is first made. The looks are kept by
 * control type; createComponent joins one with a control's model in a new view. The frame around
 * the game is made apart from them, from symbols named in the code.
 */
import { embed } from "zovir/assets";
import type { MovieClip } from "zovir/display";
import { Error } from "zovir/errors";
import { register } from "zovir/model";
import { type ByteArray, getDefinitionByName } from "zovir/utils";
import { GamepadConstants } from "../GamepadConstants";
import type { ControlModel } from "../models/ControlModel";
import type { GUIModel } from "../models/GUIModel";
import { BaseComponent } from "./BaseComponent";
import { DevArrows } from "./DevArrows";
import { DevButton } from "./DevButton";
import { DevPedal } from "./DevPedal";
import { DevPedalGas } from "./DevPedalGas";
import { DevStick } from "./DevStick";
import { DevWheelRotate } from "./DevWheelRotate";
import { ThemeBackground } from "./ThemeBackground";

const FOLDER = "{Gamepad}/assets/Config/Themes/Developer/";

/**
 * The views take different models. With never as the parameter's type all of their constructors
 * fit here, at the price of the cast in createComponent.
 */
type Component = new (model: never, gui: GUIModel) => BaseComponent;

/** The view of each kind of control, and the word that its parameters begin with. */
const KINDS: Readonly<Record<string, readonly [string, Component]>> = {
  [GamepadConstants.CONTROL_TYPE_AROWS]: ["ArrowsModel", DevArrows],
  [GamepadConstants.CONTROL_TYPE_WHEEL_ROTATE]: ["WhellRotateModel", DevWheelRotate],
  [GamepadConstants.CONTROL_TYPE_BUTTON]: ["ButtonModel", DevButton],
  [GamepadConstants.CONTROL_TYPE_CHECK_BOX]: ["CheckBoxModel", DevButton],
  [GamepadConstants.CONTROL_TYPE_SHOOTER_FIRE]: ["ShooterFireModel", BaseComponent],
  [GamepadConstants.CONTROL_TYPE_START_BUTTON]: ["SystemButtonsModel", BaseComponent],
  [GamepadConstants.CONTROL_TYPE_JOYSTICK]: ["JoystickModel", DevStick],
  [GamepadConstants.CONTROL_TYPE_CAMERA]: ["CameraModel", DevStick],
  [GamepadConstants.CONTROL_TYPE_PEDAL]: ["PedalModel", DevPedal],
  [GamepadConstants.CONTROL_TYPE_PEDAL_GAS]: ["PedalGasModel", DevPedalGas],
  [GamepadConstants.CONTROL_TYPE_PEDAL_BRAKE]: ["PedalBrakeModel", BaseComponent],
};

type Parameters = Readonly<Record<string, unknown>>;

/** In pixels of the theme. */
export interface Margins {
  readonly spacing: number;
  readonly top: number;
  readonly sides: number;
  readonly bottom: number;
}

/**
 * The looks of the layer: solid, to stand beside a game, or clear, for the game to be seen through.
 * Its sizes are in pixels of a design of the base size.
 */
export class DeveloperTheme {
  readonly baseWidth = 1024;
  readonly baseHeight = 538;
  readonly margin: Margins;
  private readonly _files: readonly Parameters[];
  private readonly _models: Readonly<Record<string, GUIModel>>;

  static {
    register(DeveloperTheme, "com.varnokware.themes.developer::DeveloperTheme", { plain: true });
  }

  constructor(isClear: boolean) {
    // The order is the rule of precedence: _getParam takes a value from the first file that has
    // it, so the clear file must stand before the default one.
    const files = isClear ? ["transparent.json", "default.json"] : ["default.json"];
    this._files = files.map(readFile);
    // This needs _files, which _readModel searches. Only the parameter word of each kind is used
    // here; the view class waits for createComponent.
    this._models = Object.fromEntries(
      Object.entries(KINDS).map(([controlType, [type]]) => [controlType, this._readModel(type)]),
    );
    this.margin = {
      spacing: Number(this._getParam("margin", "control-spacing")),
      top: Number(this._getParam("margin", "top")),
      sides: Number(this._getParam("margin", "left-right")),
      bottom: Number(this._getParam("margin", "bottom")),
    };
  }

  /** How a kind of control looks. */
  getModel(controlType: string): GUIModel {
    return this._models[controlType];
  }

  /**
   * The type must be a key of KINDS, or taking the pair apart throws. Views of the same type share
   * one GUIModel.
   */
  createComponent(controlType: string, model: ControlModel): BaseComponent {
    const [, View] = KINDS[controlType];
    return new View(model as never, this.getModel(controlType));
  }

  createBGComponent(): ThemeBackground {
    // Top and bottom show the same symbol but need an instance each, because a display object has
    // one parent and one place.
    return new ThemeBackground({
      side: make("Developer_left_BG"),
      top: make("Developer_down_bg"),
      bottom: make("Developer_down_bg"),
      light: make("Developer_hor_line"),
      dark: make("Developer_ver_line_2"),
      logo: make("logo_quenmar2"),
    });
  }

  private _readModel(type: string): GUIModel {
    // The symbol's name also decides isClear, so that follows the graphic of each kind and not the
    // constructor's flag. A clear theme whose file names no graphicClass for a kind takes the
    // solid file's name and is judged by it.
    const name = String(this._getParam(type, "graphicClass"));
    return {
      minAreaHeight: Number(this._getParam(type, "minAreaHeight")),
      minAreaWidth: Number(this._getParam(type, "minAreaWidth")),
      angle: Number(this._getParam(type, "angle")),
      textColors: this._getParam(type, "textColors") as readonly number[] | null,
      textGlowColors: this._getParam(type, "textGlowColors") as readonly number[] | null,
      graphicClass: classOf(name),
      isClear: name.includes("Transparent"),
    };
  }

  /** What the clear look leaves out is as in the solid one. */
  private _getParam(type: string, name: string): unknown {
    const key = `${type}_${name}`;
    // The search asks whether the key is there, not whether it has a value. A null for
    // ButtonModel_textColors in the clear file therefore counts and hides the colours of the
    // default file.
    const file = this._files.find((each) => Object.hasOwn(each, key));
    if (file) return file[key];
    throw new Error(
      `Parameter: ${name} for model: ${type} was not found in  default.json  !!!Update default.json!!!\n`,
    );
  }
}

function readFile(name: string): Parameters {
  const file = embed({ source: FOLDER + name, mimeType: "application/octet-stream" });
  // A file that is not in the bundle counts as an empty one: its keys are sought in the other
  // file, and fail in _getParam if they are not there either.
  if (file === null) return {};
  const bytes = new (file as unknown as new () => ByteArray)();
  return JSON.parse(bytes.readUTFBytes(bytes.length));
}

function classOf(symbol: string): new () => MovieClip {
  // The symbol has to be defined before a theme is constructed, since the graphicClass of each
  // kind is looked up then.
  return getDefinitionByName(symbol) as new () => MovieClip;
}

function make(symbol: string): MovieClip {
  return new (classOf(symbol))();
}
