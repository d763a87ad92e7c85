/*
 * Selects how IconTextTipWidget loads an icon; PNG is the default value.
 */
namespace Veyra.Play.Tips;

public enum ImageType { PNG, SVG }
