namespace Engine.Drawing;

/// <summary>The kinds of surface that shaders distinguish. Shaders and files use their numbers, so add new kinds at the end.</summary>
public enum SurfaceKind : byte
{
    /// <summary>Walls, stone, wood or cloth, without reflections.</summary>
    Matte,

    /// <summary>Car paint, with a faint reflection of the sky and a highlight.</summary>
    Paint,
    Glass,
    Metal,

    /// <summary>A lamp: bright by day, brighter at night.</summary>
    Lamp,

    /// <summary>Leaves, which let some light through from behind.</summary>
    Leaves,

    /// <summary>Skin, with a warm tone at the edge of shadows.</summary>
    Skin,

    /// <summary>A distant wall, whose windows the shader draws from the texture coordinates.</summary>
    WindowWall,
    Water,

    /// <summary>Letters and signs that shine at night until they are switched off.</summary>
    Sign,

    /// <summary>Goods in a shop window, lit while the shop is open.</summary>
    Display,
}
