/*
 * Shows progress by scaling a fill element laid over a background. The direction decides two
 * things that must agree: the axis that GetScale shrinks and the edge that SetOrigin holds in
 * place.
 */
using Engine.Interface;

namespace Veyra.Base.Interface;

/// <summary>A straight progress bar that fills in one of four directions.</summary>
public class MProgressBar : Element
{
    public const string UssClassName = "m-progress-bar", UssBackgroundClassName = "m-progress-bar__background",
        UssFillClassName = "m-progress-bar__fill";

    public enum Direction { LeftToRight, RightToLeft, BottomToTop, TopToBottom }

    Direction growth;

    public MProgressBar()
    {
        background = new Element { Name = "background" };
        fill = new Element { Name = "fill" };
        fill.Style.Position = Position.Absolute;
        Add(background);
        Add(fill);
        // The field starts as LeftToRight without passing through the setter, so the origin has to
        // be set here.
        SetOrigin(growth);
        AddClass(UssClassName);
        background.AddClass(UssBackgroundClassName);
        fill.AddClass(UssFillClassName);
    }

    public Element background { get; }

    public Element fill { get; }

    /// <summary>The progress from 0 to 1.</summary>
    public float Value { get; private set; }

    /// <summary>The direction of growth. It takes effect with the next value.</summary>
    public Direction direction
    {
        get => growth;
        set
        {
            growth = value;
            SetOrigin(value);
        }
    }

    public Element GetFillElement() => fill;

    public void SetValue(float value)
    {
        // Math.Clamp would pass NaN through, so it is turned into 0 first. A value of 1.4 becomes
        // 1.
        Value = float.IsNaN(value) ? 0 : Math.Clamp(value, 0, 1);
        fill.Style.Scale = GetScale(Value);
    }

    /// <summary>
    /// Only the axis of growth is scaled: 0.3 gives (0.3, 1) for horizontal bars and (1, 0.3) for
    /// vertical ones. The value isn't clamped here.
    /// </summary>
    public Vector2 GetScale(float value) =>
        growth is Direction.BottomToTop or Direction.TopToBottom ? new Vector2(1, value) : new Vector2(value, 1);

    public void SetOrigin(Direction dir)
    {
        (float X, float Y)? origin = dir switch
        {
            Direction.LeftToRight => (0, 50),
            Direction.RightToLeft => (100, 50),
            Direction.BottomToTop => (50, 100),
            Direction.TopToBottom => (50, 0),
            _ => null,
        };
        // The origin is the edge that stays fixed. RightToLeft uses 100 percent across, so a value
        // of 0.3 covers the right 30 percent. An undefined direction keeps the previous origin.
        if (origin is var (x, y))
            fill.Style.TransformOrigin = new Length2(Length.Percent(x), Length.Percent(y));
    }

    protected override void ReadAttributes(Attributes from)
    {
        base.ReadAttributes(from);
        // Must be read before the value, because SetValue chooses the axis to scale from the
        // direction.
        direction = from.Choice("direction", Direction.LeftToRight);
        SetValue(from.Number("value"));
    }
}
