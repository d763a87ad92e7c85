namespace Engine.Interface;

/// <summary>A length in pixels of the canvas or in percent of the parent, or "auto".</summary>
public readonly record struct Length(float Value, LengthUnit Unit = LengthUnit.Pixels)
{
    public static readonly Length Auto = default;

    public static Length Percent(float value) => new(value, LengthUnit.Percent);

    public static implicit operator Length(float pixels) => new(pixels);

    /// <summary>Returns the length in pixels. Returns NaN for "auto", and for a percentage of a size that isn't known yet.</summary>
    public float Of(float whole) => Unit switch
    {
        LengthUnit.Pixels => Value,
        LengthUnit.Percent when float.IsFinite(whole) => Value / 100 * whole,
        _ => float.NaN,
    };

    public float OrZero(float whole) => Of(whole) is var value && float.IsNaN(value) ? 0 : value;
}
