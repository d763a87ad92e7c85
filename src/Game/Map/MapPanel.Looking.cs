using Engine;
using Engine.Interface;

namespace Veyra.Gameplay.Modules.UI;

/// Dragged by the mouse or a finger, and nearer by the wheel or by two fingers. North is up here, though it is down on the
/// picture: so all of it is turned by half, around the place in the middle.
public sealed partial class MapPanel
{
    const float ScaleSpeed = 0.05f, _maxScale = 2, HalfTurn = 180;

    /// Pixels that a pointer moves until it is a drag, and within which a place is chosen that a drag brings to the middle.
    const float DragStart = 6, CenterCheckDistance = 60;

    /// Where those are that are down, at most two.
    readonly Dictionary<int, Vector2> _pointers = [];
    readonly NavigationWays _ways = new();

    float _minScale = 1, _curScale = 1.5f;

    /// In units of the map.
    Vector2 center;

    Vector2 pressed;
    bool isDrag;

    /// The pictures of legends hear a click before the map does, as long as nothing is dragged.
    void TakePointers()
    {
        View.navGroup.Add(_ways);
        View.scopeGroup.On<GeometryChangedEvent>(OnGeometryChanged);
        View.dragGroup.On<PointerDownEvent>(OnPointerDown);
        View.dragGroup.On<WheelEvent>(OnMouseScroll);
        View.mapCanvas.On<PointerMoveEvent>(OnPointerMove, onWayDown: true);
        View.mapCanvas.On<PointerUpEvent>(OnPointerUp, onWayDown: true);
    }

    /// As far away as the map still fills its place.
    void OnGeometryChanged(GeometryChangedEvent e)
    {
        var scope = View.scopeGroup.Box;
        var fit = Math.Max(scope.Width / MapManager.MapWidth, scope.Height / MapManager.MapHeight);
        _minScale = Math.Min(_maxScale, MathF.Ceiling(fit * 10 + 1) / 10);
        Look(center, Math.Max(_curScale, _minScale));
    }

    void Look(Vector2 place, float scale)
    {
        center = Vector2.Clamp(place, Vector2.Zero, new Vector2(MapManager.MapWidth, MapManager.MapHeight));
        _curScale = Math.Clamp(scale, _minScale, _maxScale);
        var shift = center * _curScale;
        View.mapGroup.Style.Scale = new Vector2(_curScale);
        View.mapGroup.Style.Translate = View.legendGroup.Style.Translate = shift;
    }

    void OnMouseScroll(WheelEvent e) => Look(center, _curScale - Math.Sign(e.Delta.Y) * ScaleSpeed);

    void OnPointerDown(PointerDownEvent e)
    {
        if (_pointers.Count == 2)
            return;
        _pointers[e.PointerId] = e.Position;
        (pressed, isDrag) = (e.Position, _pointers.Count == 2);
    }

    void OnPointerMove(PointerMoveEvent e)
    {
        if (!_pointers.ContainsKey(e.PointerId) || !isDrag && Vector2.Distance(pressed, e.Position) < DragStart)
            return;
        if (!isDrag)
            HideDetailWidget();
        isDrag = true;
        Pointers.Capture(e.PointerId, View.dragGroup);
        var spread = Spread;
        _pointers[e.PointerId] = e.Position;
        Look(center + e.Movement / (_curScale * _pointers.Count), spread > 0 ? _curScale * Spread / spread : _curScale);
    }

    void OnPointerUp(PointerUpEvent e)
    {
        if (!_pointers.Remove(e.PointerId) || _pointers.Count > 0)
            return;
        if (!isDrag)
            HideDetailWidget();
        else if (FindMiddle() is { } legend)
            SelectNewLegendByClickLegend(legend);
    }

    /// Between two fingers; 0 for one.
    float Spread => _pointers.Count < 2 ? 0 : Vector2.Distance(_pointers.Values.First(), _pointers.Values.Last());

    ILegendWidget? FindMiddle()
    {
        var (least, nearest) = (CenterCheckDistance / _curScale, (ILegendWidget?)null);
        foreach (var legend in _legendWidgets)
            if (legend.LegendInfo!.iconCfg!.legendType > 0 && Vector2.Distance(legend.MapPos, center) is var distance && distance < least)
                (least, nearest) = (distance, legend);
        return nearest;
    }

    void RefreshWays() => _ways.Refresh();
}
