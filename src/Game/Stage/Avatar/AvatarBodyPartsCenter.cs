using Veyra.Config;

namespace Veyra.Stage.Avatar;

/// <summary>Selects the characters that are shown in full detail: the nearest ones, up to a limit.</summary>
public static class AvatarBodyPartsCenter
{
    static readonly List<ulong> lod0AvatarList = [];

    /// <summary>
    /// Returns whether a character may be shown in full detail. If the limit is reached, it replaces the farthest one if it is nearer.
    /// </summary>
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

    /// <summary>Returns the ID of the character farthest from the local player, or 0 if the target is even farther away.</summary>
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

    /// <summary>Returns the squared distance to the local player, or -1 if the character isn't present.</summary>
    static float DistanceOf(ulong id) => NetEntityManager.Query(id).Alive() is { } person && LocalPlayer.Transform is { } player
        ? Vector3.DistanceSquared(person.Transform.Position, player.Position) : -1;
}
