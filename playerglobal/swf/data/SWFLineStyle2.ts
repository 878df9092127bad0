/*
 * Extends the plain line with stored options and a choice between fill and colour. The width comes
 * first, then the options, and the fill flag then decides which of the two follows. Cloning relies
 * on the copy helper of the base class, which is enough because no fields are added here.
 */
import { register } from "../../kernel/register";
import { LineCapsStyle, LineJointStyle } from "../consts/styles";
import type { SWFData } from "../SWFData";
import { ColorUtils } from "../utils/ColorUtils";
import { SWFLineStyle } from "./SWFLineStyle";

/** The line of level 4, with caps, joints, flags, and a colour or a fill. */
export class SWFLineStyle2 extends SWFLineStyle {
  static {
    register(this, "zovir.__native.format.swf.data::SWFLineStyle2", { plain: true });
  }

  override parse(data: SWFData, level = 1): void {
    this._level = level;
    this.width = data.readUI16();
    this._readOptions(data);
    // Just one of the two is in the data, so the other field keeps its earlier value. The colour
    // has an alpha whatever the level.
    if (this.hasFillFlag) this.fillType = data.readFILLSTYLE(level);
    else this.color = data.readRGBA();
  }

  override publish(data: SWFData, level = 1): void {
    data.writeUI16(this.width);
    this._writeOptions(data);
    // A set flag requires a fill; the colour is then not written.
    if (this.hasFillFlag) data.writeFILLSTYLE(this.fillType!, level);
    else data.writeRGBA(this.color);
  }

  override clone(): SWFLineStyle2 {
    return this._copyTo(new SWFLineStyle2());
  }

  override toString(): string {
    return [
      `[SWFLineStyle2] Width: ${this.width}`,
      `StartCaps: ${LineCapsStyle.toString(this.startCapsStyle)}`,
      `EndCaps: ${LineCapsStyle.toString(this.endCapsStyle)}`,
      `Joint: ${LineJointStyle.toString(this.jointStyle)}`,
      ...(this.noClose ? ["NoClose"] : []),
      ...(this.noHScaleFlag ? ["NoHScale"] : []),
      ...(this.noVScaleFlag ? ["NoVScale"] : []),
      ...(this.pixelHintingFlag ? ["PixelHinting"] : []),
      this.hasFillFlag ? `Fill: ${this.fillType}` : `Color: ${ColorUtils.rgbaToString(this.color)}`,
    ].join(", ");
  }
}
