using Engine.Drawing;

namespace Veyra.World.Vehicles;

/// <summary>One character of a number plate.</summary>
public sealed class PlateNumberHolder : Component
{
    /// <summary>Meshes of the digits, followed by those of the letters.</summary>
    public Mesh[] signs = [];

    public int number { get; private set; }

    public void SetNumber(int value)
    {
        number = value;
        Get<MeshRenderer>()!.Mesh = signs[value];
    }
}
