/*
 * Holds two integers, read from a table in the order x, y.
 */
namespace Veyra.Config;

public sealed class IVector2
{
    public int x { get; set; }

    public int y { get; set; }
}
