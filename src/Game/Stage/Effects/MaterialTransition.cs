/*
 * Blends one property linearly over a duration in seconds: the constructor applies the start value
 * at once, EffectManager drives Update until IsComplete, and Complete writes the start value back.
 */
using System.Numerics;
using Engine.Drawing;

namespace Veyra.Stage.Effects;

/// <summary>Changes a property of a renderer or material gradually from one value to another.</summary>
public class MaterialTransition : IEffectTransition
{
    readonly PropertyValues values;
    readonly int property;
    readonly Vector4 start, end;
    readonly float duration;
    float elapsedTime;

    public MaterialTransition(PropertyValues values, string propertyName, float startValue, float endValue, float duration)
        : this(values, Property.Id(propertyName), new Vector4(startValue, 0, 0, 0), new Vector4(endValue, 0, 0, 0), duration) { }

    protected MaterialTransition(PropertyValues values, int property, Vector4 start, Vector4 end, float duration)
    {
        this.values = values;
        this.property = property;
        this.start = start;
        this.end = end;
        this.duration = duration;
        values.Set(property, start);
    }

    public bool IsComplete => elapsedTime >= duration;

    public void Update(float deltaTime)
    {
        elapsedTime += deltaTime;
        // With a duration of 2, an elapsed time of 0.5 gives a quarter of the way. A duration of 0
        // gives the end value without a division.
        values.Set(property, Vector4.Lerp(start, end, duration > 0 ? Math.Clamp(elapsedTime / duration, 0, 1) : 1));
    }

    /// <summary>
    /// Leaves elapsedTime as it is, so an instance serves for one run.
    /// </summary>
    public void Complete() => values.Set(property, start);
}
