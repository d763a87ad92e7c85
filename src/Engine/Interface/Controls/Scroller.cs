namespace Engine.Interface;

/// <summary>
/// A bar whose thumb shows which part of a longer content is visible. Users who can pick the thumb drag it to change the value.
/// </summary>
public class Scroller : Element
{
    /// <summary>Least length of the thumb in units.</summary>
    const float ShortestThumb = 24;

    readonly Element thumb = new() { Name = "thumb" };
    (float Pointer, float Value) grip;
    float value;

    public Scroller()
    {
        thumb.AddClass("scroll-bar");
        thumb.Style.Position = Position.Absolute;
        thumb.Style.Left = thumb.Style.Top = 0;
        Add(thumb);
        thumb.On<PointerDownEvent>(OnDown);
        thumb.On<PointerMoveEvent>(OnMove);
        On<GeometryChangedEvent>(_ => PlaceThumb());
    }

    public float LowValue { get; set { field = value; SetWithoutNotify(this.value); } }

    public float HighValue { get; set { field = value; SetWithoutNotify(this.value); } } = 100;

    /// <summary>Share of the content that is visible, from 0 to 1. The thumb takes up the same share of the bar.</summary>
    public float Share { get; set { field = value; PlaceThumb(); } } = 0.2f;

    public bool IsHorizontal { get; set { field = value; PlaceThumb(); } }

    /// <summary>Whether the thumb can be dragged.</summary>
    public Picking ThumbPicking { get => thumb.Picking; set => thumb.Picking = value; }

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

    int Axis => IsHorizontal ? 0 : 1;

    float ThumbLength => MathF.Max(Box.Size[Axis] * Share, ShortestThumb);

    public void SetWithoutNotify(float newValue)
    {
        value = MathF.Max(MathF.Min(newValue, HighValue), LowValue);
        PlaceThumb();
    }

    void PlaceThumb()
    {
        if (float.IsNaN(Box.Width))
            return;
        var range = HighValue - LowValue;
        var start = range > 0 ? (Box.Size[Axis] - ThumbLength) * (value - LowValue) / range : 0;
        thumb.Style.Width = IsHorizontal ? ThumbLength : Box.Width;
        thumb.Style.Height = IsHorizontal ? Box.Height : ThumbLength;
        thumb.Style.Translate = IsHorizontal ? new Vector2(start, 0) : new Vector2(0, start);
    }

    void OnDown(PointerDownEvent e)
    {
        Pointers.Capture(e.PointerId, thumb);
        grip = (FromRoot(e.Position)[Axis], value);
    }

    void OnMove(PointerMoveEvent e)
    {
        var room = Box.Size[Axis] - ThumbLength;
        if (Pointers.Holds(e.PointerId, thumb) && room > 0)
            Value = grip.Value + (FromRoot(e.Position)[Axis] - grip.Pointer) * (HighValue - LowValue) / room;
    }
}
