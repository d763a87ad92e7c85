using Engine.Input;
using Engine.Interface;

namespace Veyra.Play.Map;

/// Dragged by the mouse or a finger, and nearer by the wheel or by two fingers. North is up here, though it is down on the
/// picture: so all of it is turned by half, around the place in the middle.
public sealed partial class MapPanel
{
    const float ScaleSpeed = 0.05f, MaxScale = 2, HalfTurn = 180;

    /// From farther away there is only room for the names of areas.
    const float ScaleOfNames = 1.2f;

    /// Pixels that a pointer moves until it is a drag, and within which a place is chosen that a drag brings to the middle.
    const float DragStart = 6, CenterCheckDistance = 60;

    /// Of a stick's way; pixels in a second at its end; and how many times nearer a trigger comes in a second.
    const float StickRest = 0.2f, StickSpeed = 1400, ZoomSpeed = 2.5f;

    /// From the middle of the screen to that of what the list leaves free, in units of the interface. The sheet has it, too.
    static readonly Vector2 aside = new(212, 0);

    /// Where those are that are down, at most two.
    readonly Dictionary<int, Vector2> pointers = [];
    readonly NavigationWays ways = new();

    float minScale = 1, curScale = 1.5f;

    /// The place in the middle, and how far the picture reaches from its own, in units of the map.
    Vector2 center, reach;

    /// What was to be brought there, until its picture allows it.
    Vector2 wanted;

    Vector2 pressed;
    bool isDrag, isLooking;

    /// The pictures of legends hear a click before the map does, as long as nothing is dragged.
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

    /// As far away as the map still fills its place.
    void FindLimits()
    {
        if (reach == default || float.IsNaN(View.scopeGroup.Box.Width))
            return;
        var fit = (View.scopeGroup.Box.Size + 2 * aside) / (2 * reach);
        minScale = Math.Min(MaxScale, MathF.Ceiling(Math.Max(fit.X, fit.Y) * 10 + 1) / 10);
        Look(wanted, Math.Max(curScale, minScale));
    }

    /// <summary>
    /// Brings a place to the middle, also one at the scene's edge. The edges of the land around it stay out of sight; rooms have no land.
    /// </summary>
    void Look(Vector2 place, float scale)
    {
        wanted = place;
        curScale = Math.Clamp(scale, minScale, MaxScale);
        var half = new Vector2(MapManager.MapWidth, MapManager.MapHeight) / 2;
        // Without a layout nothing is known of the screen yet.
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

    /// The right stick looks around here too, and the triggers come nearer. Where it rests, the place in the middle is chosen.
    void ReadPad(float seconds)
    {
        if (Devices.PadInHand is not { } pad)
            return;
        var way = pad.RightStick;
        var zoom = pad[PadAxis.RightTrigger] - pad[PadAxis.LeftTrigger];
        if (Math.Max(way.Length(), Math.Abs(zoom)) > StickRest)
        {
            HideDetailWidget();
            // Else south would press what the cross has chosen.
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

    /// Between two fingers; 0 for one.
    float Spread => pointers.Count < 2 ? 0 : Vector2.Distance(pointers.Values.First(), pointers.Values.Last());

    ILegendWidget? FindMiddle()
    {
        var least = CenterCheckDistance / curScale;
        var nearest = (ILegendWidget?)null;
        foreach (var legend in legendWidgets)
            if (legend.LegendInfo!.iconCfg!.legendType > 0 && Vector2.Distance(legend.MapPos, center) is var distance && distance < least)
            {
                least = distance;
                nearest = legend;
            }
        return nearest;
    }

    void RefreshWays() => ways.Refresh();
}
