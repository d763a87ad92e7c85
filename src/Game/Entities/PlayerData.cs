using Engine;
using System.Numerics;

namespace Veyra.Gameplay.Modules.BigWorld;

/// What the server says about a player.
[StandIn("the records of the server's frame updates")]
public sealed class PlayerData : AliveData
{
    /// 1 is a man, 2 a woman.
    public int Gender { get; private set; }

    public Vector3 Position { get; private set; }

    public Vector3 EulerAngles { get; private set; }

    public void InitData(ulong entityId, int gender, Vector3 position, Vector3 eulerAngles) =>
        (EntityId, Gender, Position, EulerAngles) = (entityId, gender, position, eulerAngles);
}
