namespace Engine.Interface;

/// <summary>Selects a number in a range by dragging a handle along a track.</summary>
public class Slider : Element
{
    /// <summary>
    /// The part that the user drags. At either end of the track, half of the handle extends beyond the container and can be grabbed there
    /// too.
    /// </summary>
    readonly Element handle = new() { Name = "handle" };

    float value, lowValue, highValue = 1;

    public Slider()
    {
        IsStop = true;
        AddClass("slider");
        DragContainer = new Element { Name = "drag-container" };
        DragContainer.AddClass("slider__container");
        var track = new Element { Name = "track", Picking = Picking.Ignore };
        track.AddClass("slider__track");
        handle.AddClass("slider__handle");
        handle.Style.Position = Position.Absolute;
        Add(DragContainer);
        DragContainer.Add(track);
        DragContainer.Add(handle);
        DragContainer.On<PointerDownEvent>(OnDown);
        DragContainer.On<PointerMoveEvent>(OnMove);
        PlaceHandle();
    }

    public Element DragContainer { get; }

    /// <summary>
    /// Amount by which the value changes when the track is pressed beside the handle. If it is 0, the handle jumps to the pointer.
    /// </summary>
    public float PageSize { get; set; }

    public float LowValue { get => lowValue; set { lowValue = value; SetWithoutNotify(this.value); } }

    public float HighValue { get => highValue; set { highValue = value; SetWithoutNotify(this.value); } }

    public float Value
    {
        get => value;
        set
        {
            var old = this.value;
            SetWithoutNotify(value);
            if (old != this.value)
                EventTravel.SendLater(this, new ValueChangedEvent<float>(old, this.value));
        }
    }

    public void SetWithoutNotify(float newValue)
    {
        value = float.IsNaN(newValue) ? lowValue : Math.Clamp(newValue, Math.Min(lowValue, highValue), Math.Max(lowValue, highValue));
        PlaceHandle();
    }

    /// <summary>Changes the value by one step, for arrow keys.</summary>
    protected internal virtual void Step(int direction) => Value += direction * (highValue - lowValue) / 20;

    protected internal override void ReadAttributes(Attributes from)
    {
        base.ReadAttributes(from);
        LowValue = from.Number("low-value", lowValue);
        HighValue = from.Number("high-value", highValue);
        SetWithoutNotify(from.Number("value", value));
    }

    void PlaceHandle() => handle.Style.Left = Length.Percent(highValue == lowValue ? 0 : 100 * (value - lowValue) / (highValue - lowValue));

    void OnDown(PointerDownEvent e)
    {
        Pointers.Capture(e.PointerId, DragContainer);
        var pressed = ValueAt(e);
        Value = PageSize > 0 && MathF.Abs(pressed - value) > PageSize ? value + MathF.CopySign(PageSize, pressed - value) : pressed;
    }

    void OnMove(PointerMoveEvent e)
    {
        if (Pointers.Holds(e.PointerId, DragContainer))
            Value = ValueAt(e);
    }

    float ValueAt(PointerEvent e) => lowValue
        + (highValue - lowValue) * Math.Clamp(DragContainer.FromRoot(e.Position).X / DragContainer.Box.Width, 0, 1);
}
