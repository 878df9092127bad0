/** The outside libraries: where their sources come from, and which files of them are built. */
export interface Library {
  /** Debian's source package. */
  source: string;
  /**
   * File name of the archive with the sources. The compression differs from library to library
   * (bz2, xz and gz all occur), so code that unpacks them can't count on one.
   */
  archive: string;
  /**
   * Sixty-four hexadecimal digits in lower case. A digest belongs to one exact sequence of bytes,
   * so it has to change together with `archive`.
   */
  sha256: string;
  /**
   * A label for people rather than one identifier: jpeg names two licences with a comma between
   * them, and lzma says "public domain".
   */
  licence: string;
  /** Its texts, which go with every copy. */
  notices: readonly string[];
  /** Relative to the archive's folder. */
  files: readonly string[];
  /**
   * Folders of headers. An entry may lead out of the library's own folder: png names `../zlib`, so
   * a folder of that name has to lie beside png's own, with zlib's headers in it.
   */
  include: readonly string[];
  /**
   * Switches for the compiler, given whole. lzma writes bare names and puts `-D` before each at
   * the end, so its entries have to be `NAME` or `NAME=value`: `HAVE_VISIBILITY=0` becomes
   * `-DHAVE_VISIBILITY=0`. Only png and jxr choose a level of optimisation here, `-O2` and `-Os`.
   */
  flags: readonly string[];
}

/**
 * Makes paths of C files from names parted by white space. The folder goes before each name as it
 * stands, without a slash being added, so it can be a mere prefix: `within("jc", "apimin huff")`
 * gives `jcapimin.c` and `jchuff.c`. A real folder therefore has to end in a slash, and an empty
 * one leaves the bare file names.
 */
function within(folder: string, names: string): string[] {
  // A run of white space counts as one gap, but white space at either end would give an empty
  // name, and so a path such as `src/base/.c`.
  return names.split(/\s+/).map((name) => `${folder}${name}.c`);
}

/** For the module that every page loads. */
const codecs: Readonly<Record<string, Library>> = {
  zlib: {
    source: "zlib",
    archive: "zlib_1.2.13.dfsg.orig.tar.bz2",
    sha256: "71feb7947e3c00ef125f83b79a4e529bde31171e5babe48b391f06758d1ab0a1",
    licence: "Zlib",
    notices: ["LICENSE"],
    files: within("", "adler32 crc32 deflate inffast inflate inftrees trees zutil"),
    include: ["."],
    flags: [],
  },
  lzma: {
    source: "xz-utils",
    archive: "xz-utils_5.4.1.orig.tar.xz",
    sha256: "5d9827aa1875b21c288f78864bb26d2650b436ea8d2cad364e4921eb6266a5a5",
    licence: "public domain",
    notices: ["COPYING"],
    files: [
      ...within("src/liblzma/common/", "common alone_decoder filter_common filter_encoder"),
      ...within("src/liblzma/lz/", "lz_decoder lz_encoder lz_encoder_mf"),
      ...within(
        "src/liblzma/lzma/",
        "fastpos_table lzma_decoder lzma_encoder lzma_encoder_presets",
      ),
      ...within("src/liblzma/lzma/", "lzma_encoder_optimum_fast lzma_encoder_optimum_normal"),
      "src/liblzma/rangecoder/price_table.c",
      "src/liblzma/check/crc32_table.c",
    ],
    include: [
      ...["api", "common", "check", "lz", "lzma", "rangecoder", "simple", "delta"].map(
        (name) => `src/liblzma/${name}`,
      ),
      "src/common",
    ],
    flags: [
      ..."HAVE_STDBOOL_H HAVE_STDINT_H HAVE_INTTYPES_H HAVE_CHECK_CRC32".split(" "),
      ..."HAVE_ENCODER_LZMA1 HAVE_DECODER_LZMA1".split(" "),
      ..."HAVE_MF_HC3 HAVE_MF_HC4 HAVE_MF_BT2 HAVE_MF_BT3 HAVE_MF_BT4".split(" "),
      ..."HAVE_VISIBILITY=0 TUKLIB_FAST_UNALIGNED_ACCESS HAVE___BUILTIN_BSWAPXX".split(" "),
      ..."TUKLIB_SYMBOL_PREFIX=lzma_ SIZEOF_SIZE_T=4 NDEBUG".split(" "),
    ].map((name) => `-D${name}`),
  },
  freetype: {
    source: "freetype",
    archive: "freetype_2.12.1+dfsg.orig.tar.xz",
    sha256: "7dedb6b9adf331559daea614a83b8de42a753e685ec8e1c4bdb4529eb880b0d1",
    licence: "FTL",
    notices: ["docs/FTL.TXT"],
    files: [
      ...within("src/base/", "ftbase ftdebug"),
      "src/sfnt/sfnt.c",
      "src/smooth/smooth.c",
      "src/truetype/truetype.c",
    ],
    include: ["include"],
    flags: [
      "-DFT2_BUILD_LIBRARY",
      "-DFT_CONFIG_OPTIONS_H=<freetype-options.h>",
      "-DFT_CONFIG_MODULES_H=<freetype-modules.h>",
      "-DFT_CONFIG_STANDARD_LIBRARY_H=<freetype-library.h>",
    ],
  },
  png: {
    source: "libpng1.6",
    archive: "libpng1.6_1.6.39.orig.tar.gz",
    sha256: "a00e9d2f2f664186e4202db9299397f851aea71b36a35e74910b8820e380d441",
    licence: "libpng-2.0",
    notices: ["LICENSE"],
    files: [
      ...within("png", "error get mem read rio rtran rutil set trans wio write wtran wutil"),
      "png.c",
    ],
    include: [".", "../zlib"],
    flags: ["-O2"],
  },
  jpeg: {
    source: "libjpeg-turbo",
    archive: "libjpeg-turbo_2.1.5.orig.tar.gz",
    sha256: "254f3642b04e309fee775123133c6464181addc150499561020312ec61c1bf7c",
    licence: "IJG, BSD-3-Clause",
    notices: ["LICENSE.md", "README.ijg"],
    files: [
      ...within("jc", "apimin apistd coefct color dctmgr huff init mainct marker master"),
      ...within("jc", "omapi param phuff prepct sample"),
      ...within("jd", "apimin apistd atadst coefct color dctmgr huff input mainct marker master"),
      ...within("jd", "merge phuff postct sample"),
      ...within(
        "j",
        "error fdctflt fdctfst fdctint idctflt idctfst idctint idctred memmgr memnobs",
      ),
      ...within("j", "quant1 quant2 utils simd_none"),
    ],
    include: ["."],
    // A table in place of the instruction would take 128 KB.
    flags: ["-DNO_GETENV", "-DNO_PUTENV", "-DUSE_CLZ_INTRINSIC"],
  },
  gif: {
    source: "giflib",
    archive: "giflib_5.2.1.orig.tar.gz",
    sha256: "31da5562f44c5f15d63340a09a4fd62b48c45620cd302f77a6d9acf0077879bd",
    licence: "MIT",
    notices: ["COPYING"],
    files: within("", "dgif_lib gifalloc openbsd-reallocarray"),
    include: ["."],
    flags: [],
  },
  jxr: {
    source: "jxrlib",
    archive: "jxrlib_1.2~git20170615.f752187.orig.tar.xz",
    sha256: "3e3c9d3752b0bbf018ed9ce01b43dcd4be866521dc2370dc9221520b5bd440d4",
    licence: "BSD-2-Clause",
    notices: ["LICENSE"],
    files: [
      ...within("image/sys/", "adapthuff image strcodec strPredQuant strTransform"),
      ...within(
        "image/decode/",
        "decode postprocess segdec strdec strInvTransform strPredQuantDec",
      ),
      ...within("image/encode/", "encode segenc strenc strFwdTransform strPredQuantEnc"),
      ...within("jxrgluelib/", "JXRGlue JXRMeta JXRGluePFC JXRGlueJxr"),
    ],
    include: [".", "common/include", "image/sys", "jxrgluelib"],
    flags: ["-D__ANSI__", "-DDISABLE_PERF_MEASUREMENT", "-Os"],
  },
};

/**
 * Kept apart from `codecs`, so that the module which every page loads does not grow by them. The
 * first prefix ends within a file name: `libavcodec/vp` with `3dsp` and `56` gives
 * `libavcodec/vp3dsp.c` and `libavcodec/vp56.c`.
 */
const video: Readonly<Record<string, Library>> = {
  ffmpeg: {
    source: "ffmpeg",
    archive: "ffmpeg_5.1.9.orig.tar.xz",
    sha256: "d9b593bb2ba93d4b50f74177e0cdcd41747e708596367deed0c30348a71dd176",
    licence: "LGPL-2.1-or-later",
    notices: ["COPYING.LGPLv2.1"],
    files: [
      ...within("libavcodec/vp", "3dsp 56 56data 56dsp 56rac 6 6dsp"),
      ...within("libavcodec/", "bitstream h264chroma hpeldsp huffman mathtables videodsp vlc"),
      ...within("libavutil/", "buffer mem reverse"),
    ],
    include: ["."],
    flags: ["-DHAVE_AV_CONFIG_H"],
  },
};

/** The modules: their own sources besides the common ones, and what they are built on. */
export const modules = {
  codecs: { sources: "src/codecs", libraries: codecs },
  video: { sources: "src/video", libraries: video },
};
