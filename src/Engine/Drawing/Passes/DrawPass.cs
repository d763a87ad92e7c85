namespace Engine.Drawing;

/// <summary>
/// An additional draw over the main camera's picture, added to Graphics.Passes. It draws a material either over the whole picture, such as
/// a tint or rain on the lens, or over the objects of some layers, such as a glow through walls. A texture property "_Picture" of the
/// material receives the picture drawn so far.
/// </summary>
public sealed class DrawPass(FramePoint point, Material material)
{
    public FramePoint Point { get; } = point;

    public Material Material { get; } = material;

    /// <summary>Bit mask of the layers whose objects are drawn again with the material. 0 covers the whole picture.</summary>
    public int Layers { get; set; }

    public bool IsEnabled { get; set; } = true;
}
