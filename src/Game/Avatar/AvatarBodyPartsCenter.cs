using Veyra.Gameplay.Modules.BigWorld;

namespace Veyra.Gameplay.Config;

/// Decides who of the other players may be shown in full: the nearest, and no more than the machine can bear.
public static class AvatarBodyPartsCenter
{
    static readonly List<ulong> _lod0AvatarList = [];

    /// Whether he may. When there are enough already, the farthest gives way to one who is nearer.
    public static bool SetLod0Avatar(ulong avatarId, int maxCount)
    {
        if (_lod0AvatarList.Contains(avatarId))
            return true;
        if (_lod0AvatarList.Count >= maxCount)
        {
            var farthest = GetMaxDistanceAvatarNetId(_lod0AvatarList, avatarId);
            if (farthest == 0)
                return false;
            _lod0AvatarList.Remove(farthest);
        }
        _lod0AvatarList.Add(avatarId);
        return true;
    }

    /// The one who is farthest from the local player, if he is farther than the target; otherwise 0.
    public static ulong GetMaxDistanceAvatarNetId(List<ulong> avatarList, ulong targetNetId)
    {
        var (result, most) = (0ul, DistanceOf(targetNetId));
        if (most < 0)
            return 0;
        foreach (var id in avatarList)
            if (DistanceOf(id) is var distance && distance > most)
                (result, most) = (id, distance);
        return result;
    }

    public static void Remove(ulong avatarId) => _lod0AvatarList.Remove(avatarId);

    /// Squared; -1 for who isn't here.
    static float DistanceOf(ulong id) => PedManager.Query(id) is { IsDestroyed: false } ped && PlayerManager.PlayerTransform is { } player
        ? Vector3.DistanceSquared(ped.Transform.Position, player.Position) : -1;
}
