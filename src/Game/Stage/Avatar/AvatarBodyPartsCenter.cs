using Veyra.Config;

namespace Veyra.Stage.Avatar;

/// Decides who of the other players and the neighbours may be shown in full: the nearest, and no more than the machine can bear.
public static class AvatarBodyPartsCenter
{
    static readonly List<ulong> lod0AvatarList = [];

    /// Whether he may. When there are enough already, the farthest gives way to one who is nearer.
    public static bool SetLod0Avatar(ulong avatarId, int maxCount)
    {
        if (lod0AvatarList.Contains(avatarId))
            return true;
        if (lod0AvatarList.Count >= maxCount)
        {
            var farthest = GetMaxDistanceAvatarNetId(lod0AvatarList, avatarId);
            if (farthest == 0)
                return false;
            lod0AvatarList.Remove(farthest);
        }
        lod0AvatarList.Add(avatarId);
        return true;
    }

    /// The one who is farthest from the local player, if he is farther than the target; otherwise 0.
    public static ulong GetMaxDistanceAvatarNetId(List<ulong> avatarList, ulong targetNetId)
    {
        var result = 0ul;
        var most = DistanceOf(targetNetId);
        if (most < 0)
            return 0;
        foreach (var id in avatarList)
            if (DistanceOf(id) is var distance && distance > most)
            {
                result = id;
                most = distance;
            }
        return result;
    }

    public static void Remove(ulong avatarId) => lod0AvatarList.Remove(avatarId);

    /// Squared; -1 for who isn't here.
    static float DistanceOf(ulong id) => NetEntityManager.Query(id).Alive() is { } person && LocalPlayer.Transform is { } player
        ? Vector3.DistanceSquared(person.Transform.Position, player.Position) : -1;
}
