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
        Answer(LogicCmd.StartEnterCity, (Citizen citizen, EnterCityReq _) =>
        {
            if (citizen.Scene is not City)
                Send(citizen.Role.AccountId, Universe.City);
        });
        Answer(SceneCmd.LoadingFinish, FinishLoading);
        Answer(LogicCmd.GetAllScenePlayerInfo, ListPeople);
    }

    /// Ends when all who were sent somewhere are on their way.
    internal Task Travels { get; private set; } = Task.CompletedTask;

    /// One that is nobody's home.
    internal override Scene? Make(SceneKey key) =>
        key.Number == Room.Here && !Server.Tables.House.ContainsKey(key.Which) ? new Room(Universe, key) : null;

    /// He goes there in a moment, since nobody reads the disk while all scenes stand still. Who still loads a scene ends that first.
    /// Who is away finds himself there when he comes back.
    internal void Send(ulong account, Scene to)
    {
        lock (Universe.Door)
        {
            to.Await();
            if (Server.Online.GetValueOrDefault(account)?.Citizen is { } citizen)
            {
                citizen.Next = citizen.Scene == to ? null : to;
                if (citizen.Next == null || !citizen.IsLoaded)
                    return;
            }
            // One after the other, so that the last word counts.
            Travels = Travels.ContinueWith(_ => Take(account, to), TaskScheduler.Default);
        }
    }

    void Take(ulong account, Scene to)
    {
        var session = Server.Online.GetValueOrDefault(account);
        try
        {
            if (session == null)
                Note(account, to);
            else
                lock (session.Entrance)
                {
                    if (session.Citizen == null)
                        Note(account, to);
                    else if (TakeOut(session, to))
                        session.Push(LogicCmd.SwitchSceneNtf, Enter(session));
                }
        }
        catch (RefusedException) when (session is { HasEnded: true })
        {
            // He has left in this moment.
        }
        catch (Exception exception)
        {
            Log.Exception(exception, $"Account {account} on the way to {to.Key}");
            // His game connects anew, and enters where he was sent.
            session?.Close("He got lost between two scenes.");
        }
    }

    /// For who is away.
    void Note(ulong account, Scene to)
    {
        if (Server.Roles.Current(account) is { } role)
            lock (Universe.Door)
                Server.Roles.Save(Move(role, to));
    }

    /// False for who stays where he is, or still loads.
    bool TakeOut(Session session, Scene to)
    {
        lock (Universe.Door)
        {
            if (session.Citizen is not { } citizen)
                return false;
            // He may have entered one since he was sent.
            if (citizen.Scene != to)
                citizen.Next ??= to;
            if (citizen.Next == null || !citizen.IsLoaded)
                return false;
            Universe.Leave(session);
            return true;
        }
    }

    internal override void Leave(Citizen citizen)
    {
        if (citizen.Next is { } next)
            citizen.Role = Move(citizen.Role, next);
    }

    /// Whoever comes back into the city stands where he left it.
    static Role Move(Role role, Scene to) => role.Scene == to.Key ? role
        : to is City ? role with { Scene = to.Key, Place = role.LeftCityAt, Turn = default }
        : role with { Scene = to.Key, Place = to.FindFirstPlace(), Turn = default, LeftCityAt = role.Scene.Number == City.Here ? role.Place
            : role.LeftCityAt };

    /// His scene may be gone; then he is in the city.
    Scene Find(ref Role role)
    {
        if (Universe.Open(role.Scene) is { } scene && scene.Admits(role))
            return scene;
        role = Move(role, Universe.City);
        return Universe.City;
    }

    /// After a lost connection the client names no role: it is the one of before. An account plays one role at a time: another one that is
    /// still in a scene leaves it.
    UserLogicData EnterGame(Session session, EnterGameReq request)
    {
        Scene scene;
        Role role;
        lock (session.Entrance)
        {
            var wanted = request.RoleId != 0 ? request.RoleId
                : Server.Roles.Current(session.Account)?.Id ?? throw new RefusedException("The account has no role.");
            // Fails for a stranger's role, before anything has changed.
            Server.Roles.Of(session.Account, wanted);
            if (session.Role?.Id != wanted)
                Universe.Leave(session);
            role = Server.Roles.Of(session.Account, wanted);
            scene = Find(ref role);
            Server.Roles.Choose(session.Role = role);
        }
        var there = new SceneBaseProto { SceneUid = scene.Unique, SceneServer = SceneServer, SceneType = scene.Kind };
        var way = role.HasArrived ? new UserSceneProto { NowSceneInfo = there } : new UserSceneProto { TargetSceneInfo = there };
        return new UserLogicData { LogicServer = 1, SceneInfo = way };
    }

    /// By his own wish and because he is sent: never both at once.
    EnterSceneRes Enter(Session session)
    {
        lock (session.Entrance)
        {
            if (session.Role == null)
                throw new RefusedException("No role has been chosen.");
            Universe.Leave(session);
            while (true)
                if (TryEnter(session, Server.Roles.Of(session.Account, session.Role.Id)) is { } entered)
                    return entered;
        }
    }

    /// Null when the scene has ended in this moment.
    EnterSceneRes? TryEnter(Session session, Role role)
    {
        var scene = Find(ref role);
        session.Role = role;
        // Whoever is elsewhere has done with his match, and may look for another. His goods are settled before they are read below.
        if (scene is not MatchScene)
            lock (Universe.Door)
                Server.Features.Get<Matchmaking>().Release(role.AccountId);
        var citizen = new Citizen(Universe.NewEntity(), role, session, scene, Server.Features.Get<Moves>().WayOf(role.Id));
        foreach (var feature in Server.Features)
            feature.Enter(citizen);
        lock (Universe.Door)
        {
            if (scene.HasEnded)
                return null;
            if (!role.HasArrived)
            {
                TellOfNewcomer(role);
                citizen.Stand(scene.FindFirstPlace(), default);
            }
            // His whole state is told when he appears. News from before it was complete would undo parts of it.
            citizen.ForgetNews();
            scene.Enter(citizen);
            Server.Features.Get<Vehicles>().Welcome(citizen);
            return new EnterSceneRes
            {
                AccountId = session.Account, PlayerId = role.Id, RoleName = role.Name, EntityId = citizen.Entity,
                SceneUnique = scene.Unique, SceneServer = SceneServer, SceneCfgId = scene.Number,
                SceneType = scene.Type, IsOpenTraffic = scene.Kind == SceneTypeEnumProto.City,
                SelfInfo = citizen.State, UserData = Server.Features.Get<Ledger>().Describe(citizen),
                NowTime = Universe.Time, ServerStartStamp = Universe.Stamp,
            };
        }
    }

    /// He doesn't want to go on there, or can't. When he next enters, he is in the city.
    void GiveUp(Session session, LeaveNowSceneReq request)
    {
        Universe.Leave(session);
        lock (Universe.Door)
            Server.Features.Get<Matchmaking>().Release(session.Account);
        if (session.Role is { } chosen)
            Server.Roles.Save(Move(Server.Roles.Of(session.Account, chosen.Id), Universe.City));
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
            // Once: it tells him of all that is around.
            if (!citizen.IsLoaded)
                citizen.Scene.Appear(citizen);
        }
        if (citizen.Next is { } next)
            Send(session.Account, next);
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
                EntityId = citizen.Entity, BaseInfo = citizen.State.BaseInfo, RoleLevel = citizen.State.StatisticsInfo!.RoleLevel, Transform = citizen.State.Transform,
                TeamId = citizen.State.TeamInfo?.TeamInfo?.TeamId ?? 0,
            });
        return people;
    }
}
