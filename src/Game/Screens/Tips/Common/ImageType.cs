/*
 * PNG comes first and so is the default of IconTipInfo.
 */
namespace Veyra.Gameplay.Modules.UI;

public enum ImageType { PNG, SVG }
