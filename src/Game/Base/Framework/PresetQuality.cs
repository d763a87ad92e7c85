/*
 * Names four quality levels in ascending order, from Low = 0 to Ultra = 3.
 */
namespace Veyra.Base.Framework;

public enum PresetQuality { Low, Medium, High, Ultra }
