namespace Engine.Interface;

/// Pixels of the canvas, a share of the parent in percent, or whatever fits.
public readonly record struct Length(float Value, LengthUnit Unit = LengthUnit.Pixels)
{
    public static readonly Length Auto = default;

    public static Length Percent(float value) => new(value, LengthUnit.Percent);

    public static implicit operator Length(float pixels) => new(pixels);

    /// Not a number for auto, and for a share of something that is not known yet.
    public float Of(float whole) => Unit switch
    {
        LengthUnit.Pixels => Value,
        LengthUnit.Percent when float.IsFinite(whole) => Value / 100 * whole,
        _ => float.NaN,
    };

    public float OrZero(float whole) => Of(whole) is var value && float.IsNaN(value) ? 0 : value;
}
