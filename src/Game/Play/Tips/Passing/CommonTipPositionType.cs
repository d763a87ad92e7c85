/*
 * Picks the vertical offset of the tip group; CommonTipsPanel indexes its offsets by these values,
 * so their order must match: Top is 1, giving -300.
 */
namespace Veyra.Play.Tips;

public enum CommonTipPositionType { Middle, Top, Bottom }
