/*
 * Stores which accounts follow which others as rows in the follows table, and answers the clients'
 * requests to add, remove and list them. No copy is held in memory: Of reads the table anew on
 * each call, so a change shows in the next answer. Adding and removing both run their statement
 * first and then let Describe read back what is stored. Following has a direction, and two
 * accounts count as friends only when each has a row for the other.
 */
using Veyra.Protocol;
using Veyra.Server.Accounts;

namespace Veyra.Server.World;

/// <summary>Manages the list of players whom an account follows.</summary>
sealed class Follows : Feature
{
    /// <summary>Limits the notices to one an hour for each pair, however often one follows the other.</summary>
    readonly Budgets<(ulong, ulong)> notices;

    public Follows(GameServer server) : base(server)
    {
        notices = new(server.Clock, perSecond: 1.0 / 3600, seconds: 3600);
        Answer(LogicCmd.AddFollow, Add);
        Answer(LogicCmd.DelFollow, Remove);
        Answer(LogicCmd.GetFollowList, List);
    }

    /// <summary>
    /// Adds an account, and tells its player if online. Ignores the player's own account and those that don't exist.
    /// </summary>
    FollowRes Add(Session session, FollowReq request)
    {
        // At the limit nothing is stored and no error is raised; the client learns it from IsFull.
        // Selecting from accounts yields no row for an unknown id or the player's own, and OR
        // IGNORE passes over a row that would break a constraint.
        if (Of(session.Account).Count < SocialLimits.Followed)
            Server.Database.Run("INSERT OR IGNORE INTO follows SELECT $account, id FROM accounts WHERE id = $followed AND id <> $account",
                ("$account", session.Account), ("$followed", request.AccountId));
        var answer = Describe(session, request);
        // IsFollow is also true for an account that was followed before, so a repeated request
        // gets this far. Spend comes last, so that the hour's notice isn't used up while the other
        // player is offline. The pair is ordered: following back has its own budget.
        if (answer.IsFollow && Server.Roles.Current(session.Account) is { } role
            && Server.Online.GetValueOrDefault(request.AccountId) is { } other && notices.Spend((session.Account, request.AccountId), 1))
            other.Push(SceneCmd.Tip, new TipNtf
            {
                CfgId = (int)(Of(request.AccountId).Contains(session.Account) ? TipReason.BefriendedToo : TipReason.Befriended),
                ParamList = { role.Name },
            });
        return answer;
    }

    FollowRes Remove(Session session, FollowReq request)
    {
        // Deletes one direction only; the other account goes on following. Without a matching row
        // nothing happens, and IsFollow is false either way.
        Server.Database.Run("DELETE FROM follows WHERE account_id = $account AND followed_id = $followed",
            ("$account", session.Account), ("$followed", request.AccountId));
        return Describe(session, request);
    }

    FollowRes Describe(Session session, FollowReq request)
    {
        var all = Of(session.Account);
        return new FollowRes { IsFollow = all.Contains(request.AccountId), IsFull = all.Count >= SocialLimits.Followed };
    }

    GetFollowListRes List(Session session, NullReq request)
    {
        var answer = new GetFollowListRes();
        foreach (var followed in Of(session.Account))
            if (Server.Roles.Current(followed) is { } other)
                answer.FollowList.Add(Describe(other));
        // Accounts without a current role are left out, so this can be lower than the count that
        // IsFull is based on.
        answer.FollowCount = (ulong)answer.FollowList.Count;
        return answer;
    }

    /// <summary>Describes a player for lists, with the current location.</summary>
    internal ScenePlayerProto Describe(Role role) => new()
    {
        UserBase = Server.Features.Get<People>().Describe(role),
        BaseInfo = new HumanBaseInfo { Id = role.AccountId, RoleId = role.Id, Name = role.Name, Gender = (uint)role.Gender },
        PlayerLocationState = Server.Online.GetValueOrDefault(role.AccountId) is not { } session ? PlayerLocationState.Offline
            : session.Citizen?.Scene switch
            {
                null => PlayerLocationState.Other, MatchScene or Hall => PlayerLocationState.Game, Home => PlayerLocationState.Home,
                _ => PlayerLocationState.Location,
            },
        PlayerLocationText = PlaceOf(Server.Online.GetValueOrDefault(role.AccountId)?.Citizen),
        TeamId = Server.Features.Get<Teams>().Of(role.AccountId)?.Id ?? 0, RoleLevel = Server.Features.Get<Levels>().Of(role.Id).RoleLevel,
    };

    /// <summary>Returns the name of the nearest place on the map.</summary>
    string PlaceOf(Citizen? citizen) => citizen == null ? "" : Server.Tables.StaticLocation.Values
        .Where(place => place.sceneId == citizen.Scene.Number)
        .MinBy(place => Vector3.DistanceSquared(place.position, citizen.Role.Place))?.name ?? "";

    /// <summary>
    /// Chats also uses this, to let a writer whom the receiver follows skip the limit on strangers.
    /// </summary>
    internal List<ulong> Of(ulong account) => Server.Database.Read("SELECT followed_id FROM follows WHERE account_id = $account",
        static row => (ulong)row.GetInt64(0), ("$account", account));
}
