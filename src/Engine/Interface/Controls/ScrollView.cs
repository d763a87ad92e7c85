namespace Engine.Interface;

/// <summary>Shows a part of larger content, which is scrolled by wheel, touch or code.</summary>
public class ScrollView : Element
{
    public const string ViewportName = "scroll-viewport", ContentName = "scroll-content";

    /// <summary>Distance in units after which a touch counts as a drag instead of a click.</summary>
    const float DragStart = 12;

    /// <summary>Units of scrolling between two calls of <see cref="PassedNotch"/>.</summary>
    const float Notch = 60;

    readonly Scroller bar = new() { Name = "scroll-bar", Picking = Picking.Ignore, ThumbPicking = Picking.Ignore };
    Vector2 offset, lastNotch;
    (int Pointer, Vector2 Start, Vector2 Offset, bool IsDrag) finger = (-1, default, default, false);

    public ScrollView()
    {
        Viewport = new Element { Name = ViewportName, Picking = Picking.Ignore };
        ContentContainer = new Element { Name = ContentName, Picking = Picking.Ignore };
        Viewport.Style.Overflow = Overflow.Hidden;
        Viewport.Style.FlexGrow = 1;
        ContentContainer.Style.FlexShrink = 0;
        bar.Style.Position = Position.Absolute;
        bar.IsShown = false;
        bar.Style.Right = bar.Style.Bottom = 0;
        Add(Viewport);
        Viewport.Add(ContentContainer);
        Add(bar);
        Mode = ScrollMode.Vertical;
        On<WheelEvent>(OnWheel);
        On<PointerDownEvent>(OnDown, onWayDown: true);
        On<PointerMoveEvent>(OnMove, onWayDown: true);
        On<PointerUpEvent>(OnUp, onWayDown: true);
        Viewport.On<GeometryChangedEvent>(OnGeometry);
        ContentContainer.On<GeometryChangedEvent>(OnGeometry);
    }

    public event Action? Scrolled;

    /// <summary>Called each time that the user has scrolled any view by another notch.</summary>
    public static event Action? PassedNotch;

    public Element Viewport { get; }

    public Element ContentContainer { get; }

    public override Element Content => ContentContainer;

    /// <summary>Units to scroll for each step of the wheel.</summary>
    public float WheelStep { get; set; } = 150;

    public ScrollerVisibility ScrollerVisibility { get; set; }

    public ScrollMode Mode
    {
        get;
        set
        {
            field = value;
            Viewport.Style.FlexDirection = value == ScrollMode.Vertical ? FlexDirection.Column : FlexDirection.Row;
            ContentContainer.Style.FlexDirection = value == ScrollMode.Horizontal ? FlexDirection.Row : FlexDirection.Column;
            ContentContainer.Style.AlignSelf = value == ScrollMode.Both ? Align.FlexStart : null;
            ContentContainer.Style.MinWidth = value == ScrollMode.Both ? Length.Percent(100) : null;
        }
    }

    /// <summary>Distance by which the content is scrolled to the right and down.</summary>
    public Vector2 Offset
    {
        get => offset;
        set
        {
            var to = Vector2.Clamp(value, Vector2.Zero, Range);
            if (to == offset)
                return;
            offset = to;
            ContentContainer.Style.Translate = -to;
            PlaceBar();
            Scrolled?.Invoke();
        }
    }

    /// <summary>Whether the content is larger than the visible part.</summary>
    internal bool CanScroll => Range != Vector2.Zero;

    Vector2 Range
    {
        get
        {
            var range = ContentContainer.Box.Size - Viewport.Box.Size;
            // Sizes are NaN before the first layout. The comparisons are then false and give 0.
            return new Vector2(Mode != ScrollMode.Vertical && range.X > 0 ? range.X : 0, Mode != ScrollMode.Horizontal && range.Y > 0
                ? range.Y : 0);
        }
    }

    /// <summary>Scrolls as far as needed to show the whole element.</summary>
    public void ScrollTo(Element element)
    {
        if (!ContentContainer.Holds(element) || float.IsNaN(element.Box.Width))
            return;
        var box = element.WorldBox;
        var start = ContentContainer.FromRoot(box.Position);
        var end = start + box.Size;
        var seen = Viewport.Box.Size;
        Offset = Vector2.Min(Vector2.Max(offset, end - seen), start);
    }

    protected internal override void ReadAttributes(Attributes from)
    {
        base.ReadAttributes(from);
        Mode = from.Choice("mode", Mode);
        ScrollerVisibility = from.Choice("scroller", ScrollerVisibility);
        WheelStep = from.Number("wheel-step", WheelStep);
    }

    void OnGeometry(GeometryChangedEvent e)
    {
        var kept = offset;
        Offset = offset;
        PlaceBar();
        if (kept == offset)
            Scrolled?.Invoke();
    }

    void OnWheel(WheelEvent e)
    {
        var before = offset;
        var delta = e.Delta * WheelStep;
        Offset += Mode == ScrollMode.Horizontal && delta.X == 0 ? new Vector2(delta.Y, 0) : delta;
        // At the end of the content, the event is passed on so that a surrounding view can scroll.
        if (offset == before)
            return;
        e.Stop();
        CountNotches();
    }

    void OnDown(PointerDownEvent e)
    {
        if (e.PointerId != 0)
            finger = (e.PointerId, e.Position, offset, false);
    }

    void OnMove(PointerMoveEvent e)
    {
        if (e.PointerId != finger.Pointer)
            return;
        var way = finger.Start - e.Position;
        if (!finger.IsDrag && way.Length() > DragStart && Range != Vector2.Zero)
        {
            finger.IsDrag = true;
            Pointers.CancelClick(e.PointerId);
            Pointers.Capture(e.PointerId, this);
        }
        if (!finger.IsDrag)
            return;
        Offset = finger.Offset + way;
        e.Stop();
        CountNotches();
    }

    void CountNotches()
    {
        if (Vector2.Distance(offset, lastNotch) < Notch)
            return;
        lastNotch = offset;
        PassedNotch?.Invoke();
    }

    void OnUp(PointerUpEvent e)
    {
        if (e.PointerId == finger.Pointer)
            finger.Pointer = -1;
    }

    /// <summary>Shows the visible part of the content on the scroll bar, or hides the bar if everything is visible.</summary>
    void PlaceBar()
    {
        const float thickness = 4;
        var isHorizontal = Mode == ScrollMode.Horizontal;
        var axis = isHorizontal ? 0 : 1;
        var range = Range[axis];
        var seen = Viewport.Box.Size[axis];
        var isShown = range > 0.5f && ScrollerVisibility == ScrollerVisibility.Auto;
        bar.IsShown = isShown;
        if (!isShown)
            return;
        bar.IsHorizontal = isHorizontal;
        bar.Style.Width = isHorizontal ? seen : thickness;
        bar.Style.Height = isHorizontal ? thickness : seen;
        (bar.HighValue, bar.Share) = (range, seen / (seen + range));
        bar.SetWithoutNotify(offset[axis]);
    }
}
