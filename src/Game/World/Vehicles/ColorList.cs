namespace Veyra.World.Vehicles;

/// One set of colours that a vehicle may have.
public sealed class ColorList
{
    public Color[] colorList = [];
}
