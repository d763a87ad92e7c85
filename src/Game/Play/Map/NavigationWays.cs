using Engine.Interface;
using static Veyra.Config.ConfigEnum;

namespace Veyra.Play.Map;

/// <summary>
/// Shows the ways to the destinations on the large map. Each section is an element, so that zooming doesn't draw them again.
/// </summary>
sealed class NavigationWays : Element
{
    const float LineWidth = 6, GoalSize = 18;

    public NavigationWays()
    {
        Style.Position = Position.Absolute;
        Picking = Picking.Ignore;
    }

    internal void Refresh()
    {
        Clear();
        Add(MapManager.CustomNavPoints, CfgColor.MapCustom);
        Add(MapManager.MissionNavPoints, CfgColor.MapYellow);
    }

    void AddGoal(Vector3 place, CfgColor color)
    {
        var goal = new Element { Picking = Picking.Ignore };
        var style = goal.Style;
        style.Position = Position.Absolute;
        style.BackgroundColor = Color.White;
        style.BorderColor = ColorEx.GetConfigColor(color);
        style.BorderWidth = LineWidth;
        style.BorderRadius = GoalSize / 2;
        style.Width = style.Height = GoalSize;
        style.Translate = new Length2(place.X - GoalSize / 2, place.Y - GoalSize / 2);
        Add(goal);
    }

    void Add(List<Vector3> points, CfgColor color)
    {
        for (var i = 1; i < points.Count; i++)
        {
            var from = MapManager.GetMapPos(points[i - 1]);
            var way = MapManager.GetMapPos(points[i]) - from;
            var stretch = new Element { Picking = Picking.Ignore };
            var style = stretch.Style;
            style.Position = Position.Absolute;
            style.BackgroundColor = ColorEx.GetConfigColor(color);
            style.BorderRadius = LineWidth / 2;
            style.Width = way.Length() + LineWidth;
            style.Height = LineWidth;
            // Extend each section beyond its two end points by half of its width, so that the corners are round.
            style.TransformOrigin = new Length2(LineWidth / 2, LineWidth / 2);
            style.Translate = new Length2(from.X - LineWidth / 2, from.Y - LineWidth / 2);
            style.Rotate = MathF.Atan2(way.Y, way.X) * Angles.ToDegrees;
            Add(stretch);
        }
        if (points.Count > 0)
            AddGoal(MapManager.GetMapPos(points[^1]), color);
    }
}
