using Veyra.Protocol;
using Veyra.Server.Accounts;

namespace Veyra.Server.World;

/// The way into a scene, from one to another, and out.
sealed class Scenes : Feature
{
    const uint SceneServer = 1;

    public Scenes(GameServer server) : base(server)
    {
        Answer(GatewayCmd.EnterGame, EnterGame);
        Answer(LogicCmd.ReturnNowScene, (session, _) => Enter(session));
        Answer(LogicCmd.TmpFirstEnterScene, (session, _) => Enter(session));
        Answer(LogicCmd.LeaveNowScene, GiveUp);
        Answer(SceneCmd.LoadingFinish, FinishLoading);
        Answer(LogicCmd.GetAllScenePlayerInfo, ListPeople);
    }

    /// Who is away finds himself there when he comes back. Who still loads a scene ends that first.
    internal void Send(ulong account, int scene)
    {
        var to = Universe.Find(scene)!;
        Session? session;
        lock (Universe.Door)
        {
            session = Server.Online.GetValueOrDefault(account);
            if (session?.Citizen is not { } citizen)
            {
                if (Server.Roles.Current(account) is { } role)
                    Server.Roles.Save(Move(role, to));
                return;
            }
            citizen.Next = to;
            if (!citizen.IsLoaded)
                return;
            Universe.Leave(session);
        }
        try
        {
            session.Push(LogicCmd.SwitchSceneNtf, Enter(session));
        }
        catch (RefusedException) when (session.HasEnded)
        {
            // He has left in this moment.
        }
    }

    internal override void Leave(Citizen citizen)
    {
        if (citizen.Next is { } next)
            citizen.Role = Move(citizen.Role, next);
    }

    /// Whoever comes back into the city stands where he left it.
    static Role Move(Role role, Scene to) => role.Scene == to.Number ? role
        : to is City ? role with { Scene = to.Number, Place = role.LeftCityAt, Turn = default }
        : role with { Scene = to.Number, Place = to.FindFirstPlace(), Turn = default, LeftCityAt = role.Scene == City.Here ? role.Place
            : role.LeftCityAt };

    /// His scene may be gone; then he is in the city.
    Scene Find(ref Role role)
    {
        if (Universe.Find(role.Scene) is { } scene)
            return scene;
        var city = Universe.Find(City.Here)!;
        role = Move(role, city);
        return city;
    }

    /// After a lost connection the client names no role: it is the one of before.
    UserLogicData EnterGame(Session session, EnterGameReq request)
    {
        var role = request.RoleId != 0 ? Server.Roles.Of(session.Account, request.RoleId)
            : Server.Roles.Current(session.Account) ?? throw new RefusedException("The account has no role.");
        var scene = Find(ref role);
        Server.Roles.Choose(session.Role = role);
        var there = new SceneBaseProto { SceneUid = scene.Unique, SceneServer = SceneServer, SceneType = scene.Kind };
        var way = role.HasArrived ? new UserSceneProto { NowSceneInfo = there } : new UserSceneProto { TargetSceneInfo = there };
        return new UserLogicData { LogicServer = 1, SceneInfo = way };
    }

    EnterSceneRes Enter(Session session)
    {
        if (session.Role == null)
            throw new RefusedException("No role has been chosen.");
        Universe.Leave(session);
        var role = Server.Roles.Of(session.Account, session.Role.Id);
        var scene = Find(ref role);
        session.Role = role;
        var citizen = new Citizen(Universe.NewEntity(), role, session, scene, Server.Features.Get<Moves>().WayOf(role.Id));
        foreach (var feature in Server.Features)
            feature.Enter(citizen);
        lock (Universe.Door)
        {
            if (!role.HasArrived)
            {
                TellOfNewcomer(role);
                citizen.Stand(scene.FindFirstPlace(), default);
            }
            scene.Enter(citizen);
            Server.Features.Get<Vehicles>().Welcome(citizen);
            return new EnterSceneRes
            {
                AccountId = session.Account, PlayerId = role.Id, RoleName = role.Name, EntityId = citizen.Entity,
                SceneUnique = scene.Unique, SceneServer = SceneServer, SceneCfgId = scene.Number,
                SceneType = new SceneTypeProto { SceneType = scene.Kind }, IsOpenTraffic = scene.Kind == SceneTypeEnumProto.City,
                SelfInfo = citizen.State, UserData = citizen.Belongings, NowTime = Universe.Time, ServerStartStamp = Universe.Stamp,
            };
        }
    }

    /// He doesn't want to go on there, or can't. When he next enters, he is in the city.
    void GiveUp(Session session, LeaveNowSceneReq request)
    {
        Universe.Leave(session);
        if (session.Role is { } chosen)
            Server.Roles.Save(Move(Server.Roles.Of(session.Account, chosen.Id), Universe.Find(City.Here)!));
    }

    void TellOfNewcomer(Role role)
    {
        const int newcomer = 1;
        var user = new UserBaseProto { AccountId = role.AccountId, RoleId = role.Id, RoleName = role.Name, Gender = role.Gender };
        Universe.TellAll(SceneCmd.WorldMsgNtf, new WorldMsgNtf
            { MsgList = { new WorldEventMsg { EventId = newcomer, UserList = { user } } } });
    }

    LoadingFinishRes FinishLoading(Session session, LoadingFinishReq request)
    {
        Citizen citizen;
        lock (Universe.Door)
        {
            citizen = In(session);
            citizen.Scene.Appear(citizen);
        }
        if (citizen.Next is { } next)
            Send(session.Account, next.Number);
        return new LoadingFinishRes
        {
            Account = citizen.Role.AccountId, RoleId = citizen.Role.Id, EntityId = citizen.Entity,
            SceneUnique = citizen.Scene.Unique, Location = Scene.Of(citizen.Role.Place),
        };
    }

    /// All who are in his scene, as maps show them.
    GetAllPlayerInfoRes ListPeople(Citizen asks, GetAllPlayerInfoReq request)
    {
        var people = new GetAllPlayerInfoRes();
        foreach (var citizen in asks.Scene.People)
            people.PlayerInfo.Add(new BriefPlayerInfo
            {
                EntityId = citizen.Entity, BaseInfo = citizen.State.BaseInfo, RoleLevel = 1, Transform = citizen.State.Transform,
            });
        return people;
    }
}
