using Engine.Drawing;

namespace Veyra.World.Vehicles;

/// <summary>One level of detail of a vehicle, shown up to this distance in metres.</summary>
public sealed class BodyLevel
{
    public float until;
    public MeshRenderer[] renderers = [];
}
