/*
 * Lists mouse inputs; MouseIconWidget indexes its pictures by their order.
 */
namespace Veyra.Play.Controls;

public enum MouseType { Left, Middle, Right, ScrollUp, ScrollDown }
