namespace Engine.Drawing;

/// Something that a feature adds to the main camera's picture: a material over the whole picture (a tint, rain on the
/// lens), or over just the things on some layers (an outline, a glow through walls). Add it to Graphics.Passes.
/// A material that has a texture property "_Picture" finds there what has been drawn up to then.
public sealed class DrawPass(FramePoint point, Material material)
{
    public FramePoint Point { get; } = point;

    public Material Material { get; } = material;

    /// A bit for each layer whose things are drawn again with the material. 0 draws over the whole picture.
    public int Layers { get; set; }

    public bool IsEnabled { get; set; } = true;
}
