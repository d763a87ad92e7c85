namespace Veyra.World.Vehicles;

/// <summary>One set of colours for a vehicle's paint.</summary>
public sealed class ColorList
{
    public Color[] colorList = [];
}
