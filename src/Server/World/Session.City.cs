/*
 * Carries a player through the city: choosing a role, entering, loading, moving, acting and
 * leaving. EnterGame has to come first, since EnterCity refuses a session without a role. The
 * later steps work on Citizen; without one, those that owe an answer refuse, and the others do
 * nothing. Moves and actions that fail their check are dropped and noted, without an error to the
 * client.
 */
using Engine;
using Veyra.NetModule;

namespace Veyra.Server.World;

sealed partial class Session
{
    /// An action tells how somebody moves and what he holds. It goes on to all who see him, so it must be short.
    const int LongestAction = 2048;

    /// <summary>
    /// Both are reused for each message of their kind. They must be cleared before reading, or a
    /// field that is missing in the new message would keep its value from the last one.
    /// </summary>
    readonly MoveReq moveReq = new();
    readonly ActionReq actionReq = new();

    /// After a lost connection the client names no role: it is the one of before.
    PbObj EnterGame(EnterGameReq request)
    {
        // A named role is sought only among the account's own, so the number of somebody else's
        // role is refused like one that doesn't exist. The field keeps its earlier role then.
        role = (request.RoleId == 0 ? server.Roles.Current(account) : server.Roles.Of(account).Find(own => own.Id == request.RoleId))
            ?? throw new RefusedException("The account has no such role.");
        server.Roles.Choose(role);
        var scene = new SceneBaseProto { SceneUid = City.SceneUnique, SceneServer = City.SceneServer, SceneType = SceneTypeEnumProto.City };
        // CreateRole puts new roles at exactly this place. A role that still stands there is told
        // of the city as its target, any other as the scene where it already is.
        var isNew = role.Place == City.FirstPlace;
        return new UserLogicData { LogicServer = 1, SceneInfo = isNew ? new UserSceneProto { TargetSceneInfo = scene } : new UserSceneProto { NowSceneInfo = scene } };
    }

    PbObj EnterCity()
    {
        if (role == null)
            throw new RefusedException("No role has been chosen.");
        LeaveCity();
        // Dress stores a changed copy of a role without touching this field, so it may be out of
        // date by now. The search relies on a chosen role staying in the account's list.
        role = server.Roles.Of(account).Find(own => own.Id == role.Id)!;
        return server.City.Enter(role, server.Roles.BelongingsOf(role), this);
    }

    PbObj? LeaveCity()
    {
        // EnterCity calls this on the first entry too, when there is nobody to take out.
        if (Citizen is { } citizen)
            server.City.Leave(citizen);
        return null;
    }

    PbObj FinishLoading()
    {
        if (Citizen is not { } citizen)
            throw new RefusedException("He is in no scene.");
        server.City.Appear(citizen);
        return new LoadingFinishRes { Account = account, RoleId = citizen.Role.Id, SceneUnique = City.SceneUnique, EntityId = citizen.Entity, Location = City.Of(citizen.Role.Place) };
    }

    /// Who fell out of the world comes back into it.
    PbObj Rescue() => Citizen is { } citizen ? server.City.Rescue(citizen) : throw new RefusedException("He is in no scene.");

    PbObj? Move(ReadOnlySpan<byte> body)
    {
        moveReq.Clear();
        ReadInto(moveReq, body);
        if (Citizen is { } citizen && !server.City.Move(citizen, moveReq))
            NoteCheating("moves as nobody can");
        return null;
    }

    PbObj SetPassive(ChangePassiveModeReq request)
    {
        server.City.SetPassive(Citizen ?? throw new RefusedException("He is in no scene."), request.Active);
        return new NullRes();
    }

    PbObj? Act(ReadOnlySpan<byte> body)
    {
        actionReq.Clear();
        ReadInto(actionReq, body);
        if (Citizen is not { } citizen || actionReq.Action is not { } action)
            return null;
        // The size is tested first, so that IsSound only walks through the lists of a short
        // action. One of exactly 2048 bytes still passes.
        if (action.Size() > LongestAction || !IsSound(action))
            NoteCheating("does more than anybody can");
        else
            server.City.Act(citizen, action);
        return null;
    }

    PbObj? WithHand(int what, Action<Citizen, int> change)
    {
        // The meaning of the number depends on the command: a cell index for ThrowAway and
        // TakeInHand, an animation for Use.
        if (Citizen is { } citizen)
            change(citizen, what);
        return null;
    }

    /// One number that is none, and the bodies of all who see it fall apart.
    static bool IsSound(Veyra.NetModule.Action action)
    {
        // NaN and infinity survive each addition, so a single test of the sum covers all the
        // numbers. Huge finite ones fail too: 3e38 + 3e38 overflows to infinity.
        var sum = action.Speed + Sum(action.InputXy) + Sum(action.WeaponXy);
        foreach (var time in action.StateTime)
            sum += time;
        foreach (var weight in action.LayerWeight)
            sum += weight;
        return float.IsFinite(sum);

        static float Sum(Veyra.NetModule.Vector2? vector) => vector == null ? 0 : vector.X + vector.Y;
    }

    void NoteCheating(string how)
    {
        // Logs only the first case, so that a client that does this with each message doesn't fill
        // the log.
        if (!hasCheated)
            Log.Warning($"Role {role?.Id} {how}; that is not passed on.");
        hasCheated = true;
    }
}
