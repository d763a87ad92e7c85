using Engine;
using Engine.Interface;
using Veyra.Framework.Extension;

namespace Veyra.Gameplay.Modules.UI;

/// The ways to the player's own goal and to that of his mission, painted once and moved with the map.
sealed class NavigationLines : Element
{
    static readonly Color custom = ColorEx.FromHex("#5FB4FF"), mission = ColorEx.FromHex("#FFB224");

    /// Pixels in each unit of the map.
    internal float Scale { get; set; } = 1;

    protected override bool IsPainted => MapManager.CustomNavPoints.Count + MapManager.MissionNavPoints.Count > 1;

    protected override void Paint(Painter painter)
    {
        (painter.LineWidth, painter.HasRoundEnds) = (10, true);
        Draw(painter, MapManager.CustomNavPoints, custom);
        Draw(painter, MapManager.MissionNavPoints, mission);
    }

    internal void Refresh() => MarkPaint();

    void Draw(Painter painter, List<Vector3> points, Color color)
    {
        painter.StrokeColor = color;
        painter.BeginPath();
        for (var i = 0; i < points.Count; i++)
        {
            var place = MapManager.GetMapPos(points[i]) * Scale;
            if (i == 0)
                painter.MoveTo(new Vector2(place.X, place.Y));
            else
                painter.LineTo(new Vector2(place.X, place.Y));
        }
        painter.Stroke();
    }
}
