using Engine.Interface;
using static Veyra.Config.ConfigEnum;

namespace Veyra.Play.Map;

/// <summary>
/// Draws the ways to the destinations on the minimap. Only the part around the player is drawn; it moves with the map until the next update
/// of the way.
/// </summary>
sealed class NavigationLines : Element
{
    const float LineWidth = 10;

    /// <summary>Greatest distance in metres that the player moves between two updates of the way.</summary>
    const float Step = 8;

    Vector2 corner;
    float scale = 1;

    public NavigationLines() => Style.Position = Position.Absolute;

    protected override bool IsPainted => MapManager.CustomNavPoints.Count + MapManager.MissionNavPoints.Count > 0;

    /// <summary>Draws the ways again. All lengths are in pixels; the scale is the number of pixels for a map unit.</summary>
    internal void Refresh(Vector2 player, float radius, float scale)
    {
        var reach = radius + LineWidth + MapManager.GetMapWidth(Step) * scale;
        corner = player - new Vector2(reach);
        this.scale = scale;
        Style.Width = Style.Height = 2 * reach;
        Style.Translate = new Length2(corner.X, corner.Y);
        MarkPaint();
    }

    protected override void Paint(Painter painter)
    {
        painter.LineWidth = LineWidth;
        painter.HasRoundEnds = true;
        Draw(painter, MapManager.CustomNavPoints, CfgColor.MapCustom);
        Draw(painter, MapManager.MissionNavPoints, CfgColor.MapYellow);
    }

    void Draw(Painter painter, List<Vector3> points, CfgColor color)
    {
        painter.StrokeColor = ColorEx.GetConfigColor(color);
        painter.BeginPath();
        for (var i = 0; i < points.Count; i++)
        {
            var place = MapManager.GetMapPos(points[i]) * scale;
            if (i == 0)
                painter.MoveTo(new Vector2(place.X, place.Y) - corner);
            else
                painter.LineTo(new Vector2(place.X, place.Y) - corner);
        }
        painter.Stroke();
    }
}
