namespace City.MeshKit;

sealed partial class Shaper
{
    /// <summary>Draws a rectangle on a wall.</summary>
    internal Shaper Rect(in Side side, float u0, float v0, float u1, float v1, float d = 0, float lower = 1, float upper = 1)
    {
        Begin();
        AddQuad(
            Smooth(side[u0, v0, d], side.Out, lower), Smooth(side[u0, v1, d], side.Out, upper),
            Smooth(side[u1, v1, d], side.Out, upper), Smooth(side[u1, v0, d], side.Out, lower));
        return this;
    }

    /// <summary>
    /// Draws a distant wall whose windows the shader adds. <paramref name="pane"/> is the size of a window as a share of its cell.
    /// </summary>
    internal Shaper WindowRect(in Side side, float v0, float v1, int columns, int floors, Vector2 pane, Vector2 firstCell, float lower = 1)
    {
        var kept = Surface;
        var size = (byte)((int)MathF.Round(pane.X * 16) << 4 | (int)MathF.Round(pane.Y * 16));
        Surface = new Surface(SurfaceKind.WindowWall, kept.Slot, kept.Glow, size);
        Begin();
        AddQuad(
            Smooth(side[0, v0], side.Out, lower) with { Uv = firstCell },
            Smooth(side[0, v1], side.Out) with { Uv = firstCell + new Vector2(0, floors) },
            Smooth(side[side.Width, v1], side.Out) with { Uv = firstCell + new Vector2(columns, floors) },
            Smooth(side[side.Width, v0], side.Out, lower) with { Uv = firstCell + new Vector2(columns, 0) });
        Surface = kept;
        return this;
    }

    /// <summary>Draws a box that sticks out of a wall, such as a sill, sign or cornice. It has no back.</summary>
    internal Shaper Ledge(in Side side, float u0, float v0, float u1, float v1, float d0, float d1)
    {
        Rect(side, u0, v0, u1, v1, d1, 0.92f);
        Quad(side[u0, v1, d0], side[u1, v1, d0], side[u1, v1, d1], side[u0, v1, d1]);
        Quad(side[u0, v0, d1], side[u1, v0, d1], side[u1, v0, d0], side[u0, v0, d0], 0.7f);
        Quad(side[u0, v0, d0], side[u0, v1, d0], side[u0, v1, d1], side[u0, v0, d1]);
        return Quad(side[u1, v0, d1], side[u1, v1, d1], side[u1, v1, d0], side[u1, v0, d0]);
    }
}
