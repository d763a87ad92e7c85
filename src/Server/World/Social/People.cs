using Veyra.Protocol;
using Veyra.Server.Accounts;

namespace Veyra.Server.World;

/// How players are told of one another, wherever they are.
sealed class People(GameServer server) : Feature(server)
{
    readonly Shelf<LastSeen> lastSeen = new(server.Database, "seen");

    internal override void Leave(Citizen citizen) =>
        lastSeen.Put(citizen.Role.AccountId, new LastSeen(Universe.Stamp / 1000));

    /// He who plays this role now; null when nobody does.
    internal Session? Find(Role role) =>
        Server.Online.GetValueOrDefault(role.AccountId) is { } session && session.Role?.Id == role.Id ? session : null;

    /// Who is away has no server that holds him.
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
            user.LastOnlineTime = lastSeen.Find(role.AccountId)?.At ?? 0;
        return user;
    }

    /// <summary>Returns his name and looks, without where he is.</summary>
    internal static UserBaseProto Present(Role role)
    {
        var user = new UserBaseProto { AccountId = role.AccountId, RoleId = role.Id, RoleName = role.Name, Gender = role.Gender };
        foreach (var (part, item) in role.Parts)
            user.AvatarList.Add(new AvatarPart { PartId = part, ItemId = item });
        return user;
    }
}
