using Engine.Input;
using Engine.Interface;

namespace Veyra.Play.Map;

/// <summary>
/// Moves and zooms the large map, by mouse, touch or gamepad. The map's picture has south at the top, so everything is turned by 180
/// degrees around the centre.
/// </summary>
public sealed partial class MapPanel
{
    const float ScaleSpeed = 0.05f, MaxScale = 2, HalfTurn = 180;

    /// <summary>Scale from which the names of places are shown. Below it, only areas have names.</summary>
    const float ScaleOfNames = 1.2f;

    /// <summary>Pixels that a pointer must move before a press becomes a drag.</summary>
    const float DragStart = 6;

    /// <summary>Greatest distance in pixels between the centre and a place that is selected after a drag.</summary>
    const float CenterCheckDistance = 60;

    /// <summary>Deflection of a stick or trigger, from 0 to 1, below which it is ignored.</summary>
    const float StickRest = 0.2f;

    /// <summary>Speed in pixels per second at full deflection of the stick.</summary>
    const float StickSpeed = 1400;

    /// <summary>Factor by which a fully pressed trigger enlarges the map per second.</summary>
    const float ZoomSpeed = 2.5f;

    /// <summary>
    /// Distance in canvas pixels between the centre of the screen and that of the area beside the list. The style sheet contains the same
    /// value.
    /// </summary>
    static readonly Vector2 aside = new(212, 0);

    /// <summary>Positions of the pressed pointers, at most two.</summary>
    readonly Dictionary<int, Vector2> pointers = [];
    readonly NavigationWays ways = new();

    float minScale = 1, curScale = 1.5f;

    /// <summary>Place in the centre of the screen, in map units.</summary>
    Vector2 center;

    /// <summary>Half the size of the picture, including the land around the scene, in map units.</summary>
    Vector2 reach;

    /// <summary>Place that was requested for the centre. It is used again when the limits of the picture are known.</summary>
    Vector2 wanted;

    Vector2 pressed;
    bool isDrag, isLooking;

    /// <summary>Registers the pointer events. Marks receive a click before the map does, unless the map is dragged.</summary>
    void TakePointers()
    {
        View.navGroup.Add(ways);
        View.scopeGroup.On<GeometryChangedEvent>(OnGeometryChanged);
        View.dragGroup.On<PointerDownEvent>(OnPointerDown);
        View.dragGroup.On<WheelEvent>(OnMouseScroll);
        View.mapCanvas.On<PointerMoveEvent>(OnPointerMove, onWayDown: true);
        View.mapCanvas.On<PointerUpEvent>(OnPointerUp, onWayDown: true);
    }

    void OnGeometryChanged(GeometryChangedEvent e) => FindLimits();

    /// <summary>Finds the smallest scale at which the map still fills its area.</summary>
    void FindLimits()
    {
        if (reach == default || float.IsNaN(View.scopeGroup.Box.Width))
            return;
        var fit = (View.scopeGroup.Box.Size + 2 * aside) / (2 * reach);
        minScale = Math.Min(MaxScale, MathF.Ceiling(Math.Max(fit.X, fit.Y) * 10 + 1) / 10);
        Look(wanted, Math.Max(curScale, minScale));
    }

    /// <summary>Moves a place to the centre, even at the edge of the scene. The outer edges of the picture stay outside the view.</summary>
    void Look(Vector2 place, float scale)
    {
        wanted = place;
        curScale = Math.Clamp(scale, minScale, MaxScale);
        var half = new Vector2(MapManager.MapWidth, MapManager.MapHeight) / 2;
        // Before the first layout the size of the screen is unknown.
        var room = float.IsNaN(View.scopeGroup.Box.Width) || MapManager.LandAddress == null ? half
            : Vector2.Clamp(reach - (View.scopeGroup.Box.Size + 2 * aside) / (2 * curScale), Vector2.Zero, half);
        center = Vector2.Clamp(place, half - room, half + room);
        var shift = center * curScale;
        View.legendGroup.SetClass("far", curScale < ScaleOfNames);
        View.mapGroup.Style.Scale = new Vector2(curScale);
        View.mapGroup.Style.Translate = View.legendGroup.Style.Translate = shift;
    }

    void OnMouseScroll(WheelEvent e) => Look(center, curScale - Math.Sign(e.Delta.Y) * ScaleSpeed);

    void OnPointerDown(PointerDownEvent e)
    {
        if (pointers.Count == 2)
            return;
        pointers[e.PointerId] = e.Position;
        pressed = e.Position;
        isDrag = pointers.Count == 2;
    }

    void OnPointerMove(PointerMoveEvent e)
    {
        if (!pointers.ContainsKey(e.PointerId) || !isDrag && Vector2.Distance(pressed, e.Position) < DragStart)
            return;
        if (!isDrag)
            HideDetailWidget();
        isDrag = true;
        Pointers.Capture(e.PointerId, View.dragGroup);
        var spread = Spread;
        pointers[e.PointerId] = e.Position;
        Look(center + e.Movement / (curScale * pointers.Count), spread > 0 ? curScale * Spread / spread : curScale);
    }

    void OnPointerUp(PointerUpEvent e)
    {
        if (!pointers.Remove(e.PointerId) || pointers.Count > 0)
            return;
        if (!isDrag)
            HideDetailWidget();
        else if (FindMiddle() is { } legend)
            SelectNewLegendByClickLegend(legend);
    }

    /// <summary>
    /// Moves the map with the right stick and zooms with the triggers. When both are released, the place in the centre is selected.
    /// </summary>
    void ReadPad(float seconds)
    {
        if (Devices.PadInHand is not { } pad)
            return;
        Focus.KeepStick();
        var way = pad.RightStick;
        var zoom = pad[PadAxis.RightTrigger] - pad[PadAxis.LeftTrigger];
        if (Math.Max(way.Length(), Math.Abs(zoom)) > StickRest)
        {
            HideDetailWidget();
            // Take the focus from all elements, so that the south button doesn't press the one that was chosen with the directional pad.
            Focus.Set(null);
            isLooking = true;
            Look(center + new Vector2(-way.X, way.Y) * way.Length() * StickSpeed * seconds / curScale,
                curScale * MathF.Pow(ZoomSpeed, zoom * seconds));
        }
        else if (isLooking)
        {
            isLooking = false;
            if (FindMiddle() is { } legend)
                SelectNewLegendByClickLegend(legend);
        }
    }

    /// <summary>Distance in pixels between two fingers; 0 if only one is down.</summary>
    float Spread => pointers.Count < 2 ? 0 : Vector2.Distance(pointers.Values.First(), pointers.Values.Last());

    ILegendWidget? FindMiddle()
    {
        var least = CenterCheckDistance / curScale;
        var nearest = (ILegendWidget?)null;
        foreach (var legend in legendWidgets)
            if (legend.LegendInfo!.iconCfg!.legendType > 0
                && Vector2.Distance(MiddleOf(legend), center) is var distance && distance < least)
            {
                least = distance;
                nearest = legend;
            }
        return nearest;
    }

    /// <summary>Returns the middle of a mark in map units. It is beside the mark's place if another mark lies there.</summary>
    Vector2 MiddleOf(ILegendWidget legend) => legend.MapPos - legend.Aside / curScale;

    void RefreshWays() => ways.Refresh();
}
