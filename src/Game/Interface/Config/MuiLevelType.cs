/*
 * Names five kinds of UI level; Normal is 0, the default.
 */
namespace Veyra.Framework.UI;

public enum MuiLevelType { Normal, Full, Pop, Float, Debug }
