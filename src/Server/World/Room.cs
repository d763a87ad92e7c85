using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>A scene with one small furnished room.</summary>
class Room(Universe universe, SceneKey key) : Scene(universe, key, SceneTypeEnumProto.Possession)
{
    internal const int Here = 2;

    /// <summary>Returns a free place inside the door.</summary>
    internal override Vector3 FindFirstPlace() =>
        new float[] { 0, 1, -1 }.Select(static aside => new Vector3(aside * Apart, 0.05f, -1.6f))
        .FirstOrDefault(IsFree, new Vector3(0, 0.05f, -1.6f));
}
