using Veyra.Protocol;
using Veyra.Server.Accounts;

namespace Veyra.Server.World;

/// <summary>Lets players enter and leave scenes, and sends them from one to another.</summary>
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

    /// <summary>Completes when all players who were sent somewhere are on their way.</summary>
    internal Task Travels { get; private set; } = Task.CompletedTask;

    /// <summary>Creates rooms that aren't anybody's home.</summary>
    internal override Scene? Make(SceneKey key) =>
        key.Number == Room.Here && !Server.Tables.House.ContainsKey(key.Which) ? new Room(Universe, key) : null;

    /// <summary>
    /// Sends a player to a scene. This happens in the background, since it reads the database. A player who is still loading a scene
    /// finishes that first; an offline player arrives there at the next login.
    /// </summary>
    internal void Send(ulong account, Scene to)
    {
        lock (Universe.Door)
        {
            to.Await();
            var session = Server.Online.GetValueOrDefault(account);
            session?.Goal = to.Unique;
            if (session?.Citizen is { } citizen)
            {
                citizen.Next = citizen.Scene == to ? null : to;
                if (citizen.Next == null || !citizen.IsLoaded)
                    return;
            }
            // Players are sent one after the other, so that the latest call for a player wins.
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
                lock (session.Travel)
                {
                    if (session.Citizen == null)
                        Note(account, to);
                    else if (TakeOut(session, to))
                        session.Push(LogicCmd.SwitchSceneNtf, Enter(session));
                }
        }
        catch (RefusedException) when (session is { HasEnded: true })
        {
            // The player has left the server while being sent, so there is nothing to do.
        }
        catch (Exception exception)
        {
            Log.Exception(exception, $"Account {account} can't be sent to {to.Key}");
            // The client will reconnect, and enter the scene to which it was sent.
            session?.Close("The player could not be sent to another scene.");
        }
    }

    /// <summary>Stores the new scene of an offline player.</summary>
    void Note(ulong account, Scene to)
    {
        if (Server.Roles.Current(account) is { } role)
            lock (Universe.Door)
                Server.Roles.Save(Move(role, to));
    }

    /// <summary>Takes the player out of the current scene. Returns false if the player stays there, or is still loading.</summary>
    bool TakeOut(Session session, Scene to)
    {
        lock (Universe.Door)
        {
            // A later call of Send may have named another scene.
            if (session.Citizen is not { } citizen || session.Goal is { } goal && goal != to.Unique)
                return false;
            // The player may have entered another scene since the call of Send.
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

    /// <summary>Returns the role as it enters a scene. In the city, players return to the place where they left it.</summary>
    static Role Move(Role role, Scene to) => role.Scene == to.Key ? role
        : to is City ? role with { Scene = to.Key, Place = role.LeftCityAt, Turn = default }
        : role with { Scene = to.Key, Place = to.FindFirstPlace(), Turn = default, LeftCityAt = role.Scene.Number == City.Here ? role.Place
            : role.LeftCityAt };

    /// <summary>Returns the role's scene. If that is gone, moves the role into the city.</summary>
    Scene Find(ref Role role)
    {
        if (Universe.Open(role.Scene) is { } scene && scene.Admits(role))
            return scene;
        role = Move(role, Universe.City);
        return Universe.City;
    }

    /// <summary>
    /// Chooses a role and returns its scene. A client that reconnects names no role, and gets the last one. An account plays one role at a
    /// time: another one that is still in a scene leaves it.
    /// </summary>
    UserLogicData EnterGame(Session session, EnterGameReq request)
    {
        Scene scene;
        Role role;
        lock (session.Travel)
        {
            var wanted = request.RoleId != 0 ? request.RoleId
                : Server.Roles.Current(session.Account)?.Id ?? throw new RefusedException("The account has no role.");
            // Throws if the role belongs to another account, before anything has changed.
            Server.Roles.Of(session.Account, wanted);
            if (session.Role?.Id != wanted)
                Universe.Leave(session);
            role = Server.Roles.Of(session.Account, wanted);
            scene = Find(ref role);
            Server.Roles.Choose(session.Role = role);
        }
        Log.Info($"Account {session.Account} plays {role.Name}, role {role.Id}.");
        var there = new SceneBaseProto { SceneUid = scene.Unique, SceneServer = SceneServer, SceneType = scene.Kind };
        var way = role.HasArrived ? new UserSceneProto { NowSceneInfo = there } : new UserSceneProto { TargetSceneInfo = there };
        return new UserLogicData { LogicServer = 1, SceneInfo = way };
    }

    /// <summary>
    /// Enters the scene of the chosen role, when the client asks for it or the server sends the player there. The lock keeps these two
    /// apart.
    /// </summary>
    EnterSceneRes Enter(Session session)
    {
        lock (session.Travel)
        {
            if (session.Role == null)
                throw new RefusedException("No role has been chosen.");
            if (session.HasEnded)
                throw new RefusedException("The connection has ended.");
            Universe.Leave(session);
            while (true)
                if (TryEnter(session, Server.Roles.Of(session.Account, session.Role.Id)) is { } entered)
                    return entered;
        }
    }

    /// <summary>Returns null if the scene has ended meanwhile.</summary>
    EnterSceneRes? TryEnter(Session session, Role role)
    {
        var scene = Find(ref role);
        session.Role = role;
        // A player outside of a match has finished it, and may look for another. This settles the player's goods before they are read
        // below.
        if (scene is not MatchScene)
            lock (Universe.Door)
                if (Server.Features.Get<Matchmaking>().Of(role.AccountId) is { HasBegun: true })
                    Server.Features.Get<Matchmaking>().Release(TipReason.None, role.AccountId);
        var citizen = new Citizen(Universe.NewEntity(), role, session, scene);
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
            // The complete state is sent when the player appears. Changes from before it was complete would undo parts of it.
            citizen.ForgetNews();
            scene.Enter(citizen);
            foreach (var feature in Server.Features)
                feature.Arrive(citizen);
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

    /// <summary>Takes the player out of a scene that the client can't or doesn't want to enter. The next one is the city.</summary>
    void GiveUp(Session session, LeaveNowSceneReq request)
    {
        Universe.Leave(session);
        lock (Universe.Door)
            Server.Features.Get<Matchmaking>().Withdraw(session.Account);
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
            // The player appears to the others only once, because this also sends the complete scene to the player's client.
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

    /// <summary>Lists all players in the scene for the map.</summary>
    GetAllPlayerInfoRes ListPeople(Citizen asks, GetAllPlayerInfoReq request)
    {
        var people = new GetAllPlayerInfoRes();
        foreach (var citizen in asks.Scene.People)
            people.PlayerInfo.Add(new BriefPlayerInfo
            {
                EntityId = citizen.Entity, BaseInfo = citizen.State.BaseInfo, RoleLevel = citizen.State.StatisticsInfo!.RoleLevel,
                Transform = citizen.State.Transform,
                TeamId = citizen.State.TeamInfo?.TeamInfo?.TeamId ?? 0,
            });
        return people;
    }
}
