/*
 * Hands part 1 to tryPart, as a test file of its own.
 */
import { tryPart } from "./story";

tryPart(1);
