using Engine.Drawing;

namespace Veyra.World.Vehicles;

/// What is shown of a vehicle up to this distance in metres.
public sealed class BodyLevel
{
    public float until;
    public MeshRenderer[] renderers = [];
}
