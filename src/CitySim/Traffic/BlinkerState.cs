/*
 * Selects the side whose indicators blink; None, the default value, keeps both dark.
 */
namespace CitySim.Traffic;

public enum BlinkerState
{
    None,
    Left,
    Right,
}
