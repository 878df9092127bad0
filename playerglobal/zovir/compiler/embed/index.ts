export { EmbeddedMovieClip } from "../../../air/concurrent";
