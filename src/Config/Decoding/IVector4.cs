/*
 * Holds four integers, read in the order x, y, z, w.
 */
namespace Veyra.Config;

public sealed class IVector4
{
    public int x { get; set; }

    public int y { get; set; }

    public int z { get; set; }

    public int w { get; set; }
}
