/*
 * The numbers index the offsets in CommonTipsPanel, so the order counts.
 */
namespace Veyra.Gameplay.Modules.UI;

public enum CommonTipPositionType { Middle, Top, Bottom }
