namespace Engine.Drawing;

/// The shaders know these by number: add at the end.
public enum SurfaceKind : byte
{
    /// Walls, stone, wood, cloth: no mirror.
    Matte,

    /// Car paint: a faint mirror of the sky and a glint.
    Paint,
    Glass,
    Metal,

    /// Bright by day, brighter at night.
    Lamp,

    /// Takes light a little behind the edge.
    Leaves,

    /// Warm at the shadow's edge.
    Skin,

    /// A wall seen from afar: its windows are drawn by the shader from Uv.
    WindowWall,
    Water,

    /// Letters and boards that shine at night until the signs go out.
    Sign,

    /// What a shop shows in its window, lit while it is open.
    Display,
}
