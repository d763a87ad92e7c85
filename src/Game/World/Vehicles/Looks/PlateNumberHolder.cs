using Engine.Drawing;

namespace Veyra.World.Vehicles;

/// One sign of a number plate.
public sealed class PlateNumberHolder : Component
{
    /// Digits, then letters.
    public Mesh[] signs = [];

    public int number { get; private set; }

    public void SetNumber(int value)
    {
        number = value;
        Get<MeshRenderer>()!.Mesh = signs[value];
    }
}
