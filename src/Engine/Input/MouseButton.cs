/*
 * Numbers the mouse buttons for event codes and state lookup.
 */
namespace Engine.Input;

/// <summary>
/// Values index the 8 entries of Devices.buttons, so keep them below 8.
/// </summary>
public enum MouseButton : byte { None, Left, Middle, Right, Back, Forward }
