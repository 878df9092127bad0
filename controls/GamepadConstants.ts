/** The words of the layer's settings, as `Gamepad` offers them to games. */
export class GamepadConstants {
  static readonly CONTROL_POSITION_TYPE_LEFT = "left";
  static readonly CONTROL_POSITION_TYPE_RIGHT = "right";
  static readonly CONTROL_POSITION_TYPE_AUTO = "auto";

  static readonly CONTROL_TYPE_AROWS = "arrows";
  static readonly CONTROL_TYPE_BUTTON = "button";
  static readonly CONTROL_TYPE_CHECK_BOX = "checkBox";
  static readonly CONTROL_TYPE_CAMERA = "camera";
  static readonly CONTROL_TYPE_JOYSTICK = "joystick";
  /** Gas and brake side by side. */
  static readonly CONTROL_TYPE_PEDAL = "pedal";
  static readonly CONTROL_TYPE_PEDAL_GAS = "pedalGas";
  static readonly CONTROL_TYPE_PEDAL_BRAKE = "pedalBrake";
  static readonly CONTROL_TYPE_WHEEL_ROTATE = "wheelRotate";
  static readonly CONTROL_TYPE_SHOOTER_FIRE = "shooterFire";
  static readonly CONTROL_TYPE_START_BUTTON = "startButton";

  /** The layer chooses. */
  static readonly VIEWPORT_RESIZE_TYPE_AUTO = "auto";
  /** The game has the whole stage, and the controls float over it. */
  static readonly VIEWPORT_RESIZE_TYPE_TRANSPARENT = "transparent";
  /** The game makes room for the controls beside it. */
  static readonly VIEWPORT_RESIZE_TYPE_WINDOW = "window";
  /** The controls lie over the game's sides with half their width at most. */
  static readonly VIEWPORT_RESIZE_TYPE_BUMPER = "bumper";

  static readonly CONTROLS_ALIGNMENT_TYPE_BOTTOM = "bottom";
  static readonly CONTROLS_ALIGNMENT_TYPE_CENTER = "center";
}
