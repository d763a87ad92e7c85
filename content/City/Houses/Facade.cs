namespace City.Houses;

/// <summary>
/// Draws walls with windows. Walls have no holes: strips run up between the columns of windows, and short pieces fill the gaps above and
/// below the windows.
/// </summary>
sealed class Facade(Shaper shaper, Detail detail)
{
    const float Depth = 0.2f, Frame = 0.09f;

    /// <summary>Height in metres above which windows are drawn flat, since their depth isn't visible from the street.</summary>
    const float High = 13;

    /// <summary>Draws rows of windows between two heights, on a wall in the current colour.</summary>
    internal void Draw(in Side side, float bottom, int floors, float floorHeight, int columns, Vector2 window, Vector2 firstCell,
        bool isFlat = false)
    {
        var top = bottom + floors * floorHeight;
        if (detail >= Detail.Far)
        {
            // From far away only the panes are drawn, since the frames are too thin to be seen.
            var pane = window - new Vector2(2 * Frame) / new Vector2(side.Width / columns, floorHeight);
            shaper.WindowRect(side, bottom, top, columns, floors, pane, firstCell, Brightness(bottom));
            return;
        }
        var wall = shaper.Color;
        var surface = shaper.Surface;
        var cell = side.Width / columns;
        var width = side.Width / columns * window.X;
        var height = floorHeight * window.Y;
        var deep = (int)MathF.Ceiling((High - bottom) / floorHeight);
        if (detail == Detail.Near && !isFlat && floors > deep)
        {
            deep = Math.Max(deep, 0);
            var middle = bottom + deep * floorHeight;
            if (deep > 0)
                Draw(side, bottom, deep, floorHeight, columns, window, firstCell);
            shaper.Color = wall;
            shaper.Surface = surface;
            Draw(side, middle, floors - deep, floorHeight, columns, window, firstCell + new Vector2(0, deep), isFlat: true);
            return;
        }
        isFlat |= detail == Detail.Middle;
        if (isFlat)
            shaper.Rect(side, 0, bottom, side.Width, top, 0, Brightness(bottom), Brightness(top));
        for (var column = 0; column <= columns && !isFlat; column++)
        {
            var from = column == 0 ? 0 : (column - 0.5f) * cell + width / 2;
            var to = column == columns ? side.Width : (column + 0.5f) * cell - width / 2;
            shaper.Rect(side, from, bottom, to, top, 0, Brightness(bottom), Brightness(top));
        }
        for (var column = 0; column < columns; column++)
        {
            var (left, right) = ((column + 0.5f) * cell - width / 2, (column + 0.5f) * cell + width / 2);
            var below = bottom;
            for (var floor = 0; floor < floors; floor++)
            {
                var low = bottom + (floor + 0.5f) * floorHeight - height / 2;
                if (!isFlat)
                {
                    shaper.Color = wall;
                    shaper.Surface = surface;
                    shaper.Rect(side, left, below, right, low, 0, Brightness(below), Brightness(low));
                    below = low + height;
                }
                DrawWindow(side, left, low, right, low + height, WindowChance.At(firstCell + new Vector2(column, floor)), isFlat);
            }
            shaper.Color = wall;
            shaper.Surface = surface;
            if (!isFlat)
                shaper.Rect(side, left, below, right, top, 0, Brightness(below), Brightness(top));
        }
    }

    /// <summary>Draws a window with four slanting sides, which serve as frame and reveal.</summary>
    void DrawWindow(in Side side, float left, float low, float right, float high, WindowChance chance, bool isFlat)
    {
        var (u0, v0, u1, v1) = (left + Frame, low + Frame, right - Frame, high - Frame);
        var inside = isFlat ? 0.03f : -Depth;
        shaper.With(Paints.Trim);
        if (isFlat)
            shaper.Rect(side, left, low, right, high, 0.015f);
        else
        {
            shaper.Quad(side[left, low], side[left, high], side[u0, v1, inside], side[u0, v0, inside]);
            shaper.Quad(side[u1, v0, inside], side[u1, v1, inside], side[right, high], side[right, low]);
            shaper.Quad(side[u0, v1, inside], side[left, high], side[right, high], side[u1, v1, inside]);
            shaper.Quad(side[left, low], side[u0, v0, inside], side[u1, v0, inside], side[right, low]);
        }
        shaper.With(Paints.Glass, SurfaceKind.Glass, glow: chance.Lamp).Rect(side, u0, v0, u1, v1, inside);
        if (chance.Blind > 0.05f)
            shaper.With(chance.BlindColor, glow: chance.BlindGlow)
                .Rect(side, u0, v1 - (v1 - v0) * chance.Blind, u1, v1, inside + 0.015f, 0.9f);
        if (isFlat)
            return;
        var middle = (u0 + u1) / 2;
        shaper.With(Paints.Trim).Rect(side, middle - 0.03f, v0, middle + 0.03f, v1, inside + 0.03f);
        DrawSill(side, left - 0.08f, low, right + 0.08f);
    }

    /// <summary>Draws a window sill without its ends, which are too narrow to be seen.</summary>
    void DrawSill(in Side side, float left, float top, float right)
    {
        const float height = 0.1f, reach = 0.14f;
        shaper.Rect(side, left, top - height, right, top, reach, 0.9f);
        shaper.Quad(side[left, top], side[right, top], side[right, top, reach], side[left, top, reach]);
        shaper.Quad(side[left, top - height, reach], side[right, top - height, reach], side[right, top - height], side[left, top - height],
            0.7f);
    }

    /// <summary>Returns the brightness of a wall at a height: walls are a little darker near the ground.</summary>
    static float Brightness(float height) => Math.Clamp(0.86f + height * 0.02f, 0.86f, 1);
}
