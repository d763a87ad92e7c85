namespace Veyra.Config;

public sealed class IVector3
{
    public int x { get; set; }

    public int y { get; set; }

    public int z { get; set; }

    /// <summary>Returns the components as red, green and blue in the range 0 to 255, without clamping.</summary>
    public Core.Color ToColor() => new(x / 255f, y / 255f, z / 255f);
}
