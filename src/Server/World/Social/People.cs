using Veyra.Protocol;
using Veyra.Server.Accounts;

namespace Veyra.Server.World;

/// <summary>Describes players in the form in which clients see each other.</summary>
sealed class People(GameServer server) : Feature(server)
{
    readonly Shelf<LastSeen> lastSeen = new(server.Database, "seen");

    internal override void Leave(Citizen citizen) =>
        lastSeen.Put(citizen.Role.AccountId, new LastSeen(Universe.Stamp / 1000));

    /// <summary>Returns the session of the player who uses this role now, or null.</summary>
    internal Session? Find(Role role) =>
        Server.Online.GetValueOrDefault(role.AccountId) is { } session && session.Role?.Id == role.Id ? session : null;

    /// <summary>
    /// Describes a player with the current scene and the last time online. The fields that name a server are 0 for offline players.
    /// </summary>
    internal UserBaseProto Describe(Role role)
    {
        var user = Present(role);
        if (Find(role) is { } session)
        {
            user.LogicServerUnique = user.SceneServerUnique = 1;
            user.SceneMapUnique = session.Citizen?.Scene.Unique ?? 0;
            user.LastOnlineTime = Universe.Stamp / 1000;
        }
        else
            user.LastOnlineTime = lastSeen.Peek(role.AccountId)?.At ?? 0;
        return user;
    }

    /// <summary>Returns name and looks, without the location.</summary>
    internal static UserBaseProto Present(Role role)
    {
        var user = new UserBaseProto { AccountId = role.AccountId, RoleId = role.Id, RoleName = role.Name, Gender = role.Gender };
        foreach (var (part, item) in role.Parts)
            user.AvatarList.Add(new AvatarPart { PartId = part, ItemId = item });
        return user;
    }
}
