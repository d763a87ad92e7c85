namespace Veyra.Config;

public sealed class IVector3
{
    public int x { get; set; }

    public int y { get; set; }

    public int z { get; set; }

    /// The components as red, green and blue of 255, not clamped.
    public Core.Color ToColor() => new(x / 255f, y / 255f, z / 255f);
}
