/*
 * Extends the engine's slider with a bar whose horizontal scale follows the value. A value change
 * goes to OnValueChanged, which rounds it in integer mode, redraws the bar, calls onDragging and
 * plays the sound. Presses and releases frame this with onDraggingStart and onDraggingEnd, while
 * Step changes the value and reports the end at once. Callers own the three callbacks, and Dispose
 * drops them.
 */
using Engine.Interface;

namespace Veyra.Base.Interface;

/// <summary>A slider with a filled bar, optional integer values, and callbacks for dragging.</summary>
public class MSlider : Slider
{
    readonly Element fill = new() { Name = "fill", Picking = Picking.Ignore };
    bool isMouseDown;
    /// <summary>
    /// Value at the press, which OnRelease compares with the value at the release.
    /// </summary>
    float mouseDownValue;
    int intValue, maxValue = 1, minValue;

    public Action<float>? onDraggingStart, onDragging, onDraggingEnd;

    public MSlider()
    {
        fill.AddClass("slider__fill");
        // Scaling starts at the left edge, so the bar grows to the right instead of from its
        // middle.
        fill.Style.TransformOrigin = new Length2(0, Length.Percent(50));
        DragContainer.Insert(1, fill);
        On<ValueChangedEvent<float>>(OnValueChanged);
        // On the way down, the press hasn't moved the handle yet.
        On<PointerDownEvent>(OnPress, onWayDown: true);
        DragContainer.On<PointerUpEvent>(OnRelease);
        On<GeometryChangedEvent>(OnFirstLayout);
    }

    /// <summary>Plays the sliding sound for a slider ID.</summary>
    public static Action<string>? PlaySoundAction { get; set; }

    public string sliderId { get; set; } = "";

    public bool IsInteger { get; set; }

    /// <summary>
    /// Writes the limit to the base slider too. A HighValue that is set directly doesn't change the
    /// number returned here.
    /// </summary>
    public int MaxValue { get => maxValue; set => HighValue = maxValue = value; }

    public int MinValue { get => minValue; set => LowValue = minValue = value; }

    public void Dispose() => onDraggingStart = onDragging = onDraggingEnd = null;

    protected override void Step(int direction)
    {
        if (IsInteger)
            Value += direction;
        else
            base.Step(direction);
        onDraggingEnd?.Invoke(Value);
    }

    protected override void ReadAttributes(Attributes from)
    {
        base.ReadAttributes(from);
        sliderId = from.Text("slider-id");
        IsInteger = from.Flag("integer");
        MaxValue = from.Whole("max-value", 1);
    }

    /// <summary>
    /// Unsubscribes itself, so it runs once and shows the bar even if no value change has come yet.
    /// </summary>
    void OnFirstLayout(GeometryChangedEvent e)
    {
        Off<GeometryChangedEvent>(OnFirstLayout);
        ShowFill();
    }

    void OnValueChanged(ValueChangedEvent<float> e)
    {
        if (IsInteger)
        {
            // Halves go to the even neighbour: 2.5 becomes 2 and 3.5 becomes 4.
            var whole = (int)MathF.Round(e.New, MidpointRounding.ToEven);
            SetWithoutNotify(whole);
            // Dragging from 2.1 to 2.4 stays at 2, so neither the callback nor the sound is
            // repeated.
            if (whole == intValue)
                return;
            intValue = whole;
        }
        ShowFill();
        onDragging?.Invoke(Value);
        // No sound is played for values set before the slider is visible.
        if (!float.IsNaN(Box.Width))
            PlaySoundAction?.Invoke(sliderId);
    }

    /// <summary>Fills the bar up to the current value.</summary>
    void ShowFill() => fill.Style.Scale = new Vector2(HighValue == LowValue ? 0 : (Value - LowValue) / (HighValue - LowValue), 1);

    float Shown => IsInteger ? intValue : Value;

    void OnPress(PointerDownEvent e)
    {
        isMouseDown = true;
        mouseDownValue = Value;
        onDraggingStart?.Invoke(Shown);
    }

    void OnRelease(PointerUpEvent e)
    {
        if (!isMouseDown || Value == mouseDownValue)
            return;
        isMouseDown = false;
        onDraggingEnd?.Invoke(Shown);
    }
}
