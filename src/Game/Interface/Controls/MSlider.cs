/*
 * Adds a fill bar, optional rounding to whole numbers and drag callbacks to Slider. Each change of
 * value runs through OnValueChanged, which rounds, redraws the bar and reports. OnPress notes the
 * starting value, and OnRelease compares against it before it reports the end of a drag.
 */
using Engine.Interface;

namespace Veyra.Framework.UI;

/// A slider with a bar that fills, whole numbers if wanted, and word of each drag.
public class MSlider : Slider
{
    readonly Element _fill = new() { Name = "fill", Picking = Picking.Ignore };
    bool _isMouseDown;
    float _mouseDownValue;
    int _intValue, _maxValue = 1, _minValue;

    public Action<float>? onDraggingStart, onDragging, onDraggingEnd;

    public MSlider()
    {
        _fill.AddClass("slider__fill");
        // Scaling starts from the middle of the left edge, so the bar grows to the right and
        // doesn't spread from its centre.
        _fill.Style.TransformOrigin = new Length2(0, Length.Percent(50));
        DragContainer.Insert(1, _fill);
        On<ValueChangedEvent<float>>(OnValueChanged);
        On<PointerDownEvent>(OnPress);
        DragContainer.On<PointerUpEvent>(OnRelease);
        On<GeometryChangedEvent>(OnFirstLayout);
    }

    /// Plays the slide sound of a slider id.
    public static Action<string>? PlaySoundAction { get; set; }

    public string sliderId { get; set; } = "";

    public bool IsInteger { get; set; }

    public int MaxValue { get => _maxValue; set => HighValue = _maxValue = value; }

    public int MinValue { get => _minValue; set => LowValue = _minValue = value; }

    public void Dispose() => onDraggingStart = onDragging = onDraggingEnd = null;

    protected override void Step(int direction)
    {
        if (IsInteger)
            Value += direction;
        else
            base.Step(direction);
        // No pointer release follows a step, so the end is reported here.
        onDraggingEnd?.Invoke(Value);
    }

    protected override void ReadAttributes(Attributes from)
    {
        base.ReadAttributes(from);
        sliderId = from.Text("slider-id");
        IsInteger = from.Flag("integer");
        MaxValue = from.Whole("max-value", 1);
    }

    void OnFirstLayout(GeometryChangedEvent e)
    {
        // Needed for the first layout alone; later changes redraw the bar through OnValueChanged.
        Off<GeometryChangedEvent>(OnFirstLayout);
        ShowFill();
    }

    void OnValueChanged(ValueChangedEvent<float> e)
    {
        if (IsInteger)
        {
            var whole = (int)MathF.Round(e.New, MidpointRounding.ToEven);
            // Snaps the slider even when the whole number stays the same, and without an event,
            // which would call this handler again. From 3, a drag to 3.4 goes back to 3 and ends
            // at the next check, with no callback or sound.
            SetWithoutNotify(whole);
            if (whole == _intValue)
                return;
            _intValue = whole;
        }
        // With ends 0 and 10, a value of 4 scales the bar to 0.4.
        ShowFill();
        onDragging?.Invoke(Value);
        PlaySoundAction?.Invoke(sliderId);
    }

    /// The share of the way between the two ends.
    void ShowFill() => _fill.Style.Scale = new Vector2(HighValue == LowValue ? 0 : (Value - LowValue) / (HighValue - LowValue), 1);

    float Shown => IsInteger ? _intValue : Value;

    void OnPress(PointerDownEvent e)
    {
        (_isMouseDown, _mouseDownValue) = (true, Value);
        onDraggingStart?.Invoke(Shown);
    }

    void OnRelease(PointerUpEvent e)
    {
        if (!_isMouseDown || Value == _mouseDownValue)
            return;
        _isMouseDown = false;
        onDraggingEnd?.Invoke(Shown);
    }
}
