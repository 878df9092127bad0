/**
 * Numbers that describe a piece of an image, in whole pixels: x and y where it is drawn, then left,
 * top, width and height in the image. One without a width shows nothing.
 */
export const PIECE = 6;
