/*
 * Turns a player message of the server into plain values that the game can read. InitData replaces
 * all of them at once, with defaults for sections that the message lacks, and OnDispose sets them
 * back.
 */
using System.Numerics;
using Engine;
using Veyra.Gameplay.Config;
using Veyra.NetModule;

namespace Veyra.Gameplay.Modules.BigWorld;

/// What the server says about a player.
[StandIn("the records of the server's frame updates")]
public sealed class PlayerData : AliveData
{
    public string Name { get; private set; } = "";

    /// 1 is a man, 2 a woman.
    public int Gender { get; private set; }

    public int Level { get; private set; } = 1;

    /// What he wears: parts by their kind.
    public IReadOnlyCollection<(ConfigEnum.AvatarPartType Type, int Part)> PartList { get; private set; } = [];

    public Vector3 Position { get; private set; }

    public Vector3 EulerAngles { get; private set; }

    /// <summary>
    /// Nothing is kept from an earlier call: without StatisticsInfo the level becomes 1 again, and
    /// without BaseInfo the name and the part list are empty.
    /// </summary>
    public void InitData(PlayerDataUpdate update)
    {
        EntityId = update.EntityId;
        (Name, Gender) = (update.BaseInfo?.Name ?? "", (int)(update.BaseInfo?.Gender ?? 1));
        PartList = [.. update.BaseInfo?.PartList.Select(static part => ((ConfigEnum.AvatarPartType)part.PartId, part.ItemId)) ?? []];
        Level = update.StatisticsInfo?.RoleLevel ?? 1;
        (Position, EulerAngles) = (ToVector(update.Transform?.Position), ToVector(update.Transform?.Rotate));
    }

    /// <summary>
    /// A missing vector becomes zero, so it cannot be told from a real position at the origin.
    /// </summary>
    internal static Vector3 ToVector(NetModule.Vector3? vector) => vector == null ? default : new Vector3(vector.X, vector.Y, vector.Z);

    protected override void OnDispose()
    {
        // The base class clears its own fields, among them EntityId.
        base.OnDispose();
        (Name, Gender, Level, PartList, Position, EulerAngles) = ("", 0, 1, [], default, default);
    }
}
