/*
 * Lists the levels for panels and groups; Normal is the default.
 */
namespace Veyra.Base.Interface;

public enum MuiLevelType { Normal, Full, Pop, Float, Debug }
