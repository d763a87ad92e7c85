/*
 * Names the mouse inputs; their order is that of the signs in MouseIconWidget.
 */
namespace Veyra.Gameplay.Modules.UI;

public enum MouseType { Left, Middle, Right, ScrollUp, ScrollDown }
