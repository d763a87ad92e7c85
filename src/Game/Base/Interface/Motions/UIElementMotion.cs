/*
 * Samples curves and gradients at a given time and writes the results to the style of an element.
 * Each use flag guards one property, so a property that is switched off keeps its current style
 * value. Apply doesn't read target, so its caller has to choose the matching element.
 */
using Engine.Interface;

namespace Veyra.Base.Interface;

/// <summary>The effect of a motion on one element. Only properties that are switched on are changed.</summary>
public sealed class UIElementMotion
{
    public enum LengthUnit { Pixel, Percent }

    static readonly Curve still = new([]);
    static readonly Curve one = new([new Vector2(0, 1), new Vector2(1, 1)]);

    public string target = "";
    public bool usePosition;
    public Curve positionX = still;
    public Curve positionY = still;
    public LengthUnit positionUnit;
    public bool useScale;
    public Curve scaleX = one;
    public Curve scaleY = one;
    public bool useRotation;
    public Curve rotation = still;
    public bool useOpacity;
    public Curve opacity = one;
    public bool useColor;
    public Gradient color = new([]);
    public bool useTextColor;
    public Gradient textColor = new([]);

    internal void Apply(Element element, float time)
    {
        var style = element.Style;
        if (usePosition)
            style.Translate = new Length2(Way(positionX), Way(positionY));
        if (useScale)
            style.Scale = new Vector2(scaleX.Evaluate(time), scaleY.Evaluate(time));
        if (useRotation)
            style.Rotate = rotation.Evaluate(time);
        if (useOpacity)
            style.Opacity = opacity.Evaluate(time);
        if (useColor)
            style.BackgroundColor = color.Evaluate(time);
        // Both label classes take their text colour in different ways; on other elements the flag
        // has no effect.
        if (useTextColor && element is MLabel label)
            label.Style.Color = textColor.Evaluate(time);
        else if (useTextColor && element is MLabelPro labelPro)
            labelPro.SetTextColor(textColor.Evaluate(time));

        // Both axes share positionUnit, so a curve value of 50 means 50 pixels or 50 percent. The
        // engine's enum needs its full name because the nested LengthUnit hides it.
        Length Way(Curve curve) => new(curve.Evaluate(time), positionUnit == LengthUnit.Pixel ? Engine.Interface.LengthUnit.Pixels
            : Engine.Interface.LengthUnit.Percent);
    }
}
