using Engine.Interface;

namespace Veyra.Play.Driving;

/// <summary>
/// Moves an arrow up and down along a scale, whose middle stands for 0. Beyond <paramref name="maxValue"/> the arrow stays at the end of
/// the scale, <paramref name="maxY"/> pixels from the middle.
/// </summary>
sealed class AircraftHudArrowIndicator(Element arrow, float maxValue, float maxY)
{
    internal void SetValue(float value) => arrow.Style.Translate = new Length2(0, -Math.Clamp(value / maxValue, -1, 1) * maxY);
}
