using System.Numerics;
using Veyra.NetModule;
using Veyra.Server.Accounts;

namespace Veyra.Server.World;

/// Who is where, and what time it is. Everybody hears what changes around him.
sealed partial class City : IAsyncDisposable
{
    internal const ulong SceneUnique = 1;
    internal const uint SceneServer = 1;
    const int SceneCfgId = 1;

    /// Metres a second that nobody on foot or in a car exceeds.
    const float FastestMove = 60;

    /// A late message, or one after a crash of the server, may make up for so many metres at once.
    const float LongestJump = FastestMove * SaveInterval / FramesPerSecond;

    /// Who was put somewhere is heard again once he moves within so many metres of it.
    const float Arrival = 5;

    /// Where new people arrive.
    internal static readonly Vector3 FirstPlace = new(-172.4f, 0.4f, -222);

    readonly Lock door = new();
    readonly Dictionary<ulong, Citizen> citizens = [];
    readonly RoleStore roles;
    readonly TimeProvider clock;
    readonly DayTime day;
    readonly CancellationTokenSource closing = new();
    readonly Task life;
    ulong lastEntity = 1000;

    internal City(Database database, RoleStore roles, TimeProvider clock)
    {
        (this.roles, this.clock, day) = (roles, clock, new DayTime(database, clock));
        life = Task.Run(Live);
    }

    public async ValueTask DisposeAsync()
    {
        closing.Cancel();
        await life;
        await writing;
        lock (door)
        {
            foreach (var citizen in citizens.Values)
                roles.Save(citizen.Role);
            citizens.Clear();
        }
        Write();
    }

    internal EnterSceneRes Enter(Role role, UserDataProto belongings, Session session)
    {
        lock (door)
        {
            if (session.HasEnded)
                throw new RefusedException("The connection has ended.");
            if (role.Place == FirstPlace)
            {
                TellOfNewcomer(role);
                role = role with { Place = FindFirstPlace() };
            }
            var citizen = new Citizen(++lastEntity, role, belongings, StandingOf(role.Id), session) { LastMove = clock.GetTimestamp(), Allowance = LongestJump };
            citizen.Move.Transform = new TransformSnapShot { Position = Of(role.Place), Rotate = Of(role.Turn) };
            citizen.Move.MoveTimeStamp = Stamp;
            Welcome(citizen);
            citizens.Add(citizen.Entity, session.Citizen = citizen);
            return Describe(citizen);
        }
    }

    /// Nobody arrives inside somebody else: the next one stands further up the pavement.
    Vector3 FindFirstPlace()
    {
        const float Room = 1.2f;
        const int Places = 20;
        // The street isn't quite parallel to z, and trees and benches stand at its kerb.
        var further = new Vector3(-0.0525f, 0, 1) * Room;
        for (var i = 0; i < Places; i++)
            if (FirstPlace + further * i is var place && !citizens.Values.Any(other => Vector3.Distance(other.Role.Place, place) < Room * 0.8f))
                return place;
        return FirstPlace;
    }

    /// All who are in the city, as maps show them.
    internal GetAllPlayerInfoRes ListPeople()
    {
        var people = new GetAllPlayerInfoRes();
        lock (door)
            foreach (var citizen in citizens.Values)
                if (citizen.IsLoaded)
                    people.PlayerInfo.Add(new BriefPlayerInfo
                    {
                        EntityId = citizen.Entity, BaseInfo = InfoOf(citizen.Role), RoleLevel = 1,
                        Transform = new TransformSnapShot { Position = Of(citizen.Role.Place), Rotate = Of(citizen.Role.Turn) },
                    });
        return people;
    }

    void TellOfNewcomer(Role role)
    {
        const int newcomer = 1;
        var user = new UserBaseProto { AccountId = role.AccountId, RoleId = role.Id, RoleName = role.Name, Gender = role.Gender };
        var news = new WorldMsgNtf { MsgList = { new WorldEventMsg { EventId = newcomer, UserList = { user } } } };
        foreach (var citizen in citizens.Values)
            if (citizen.IsLoaded)
                citizen.Session.Push(ModuleCmd.Scene, 2400, news);
    }

    internal void Leave(Citizen citizen)
    {
        lock (door)
        {
            if (!citizens.Remove(citizen.Entity))
                return;
            citizen.Session.Citizen = null;
            roles.Save(citizen.Role);
        }
    }

    /// Leaves for good.
    internal void End(Session session)
    {
        lock (door)
        {
            session.HasEnded = true;
            if (session.Citizen != null)
                Leave(session.Citizen);
        }
    }

    internal TeleportToPointNtf Rescue(Citizen citizen)
    {
        lock (door)
        {
            Put(citizen, FindFirstPlace(), default);
            (citizen.Move.MoveTimeStamp, citizen.IsExpected, citizen.Allowance, citizen.LastMove) = (citizen.Clock.Stamp(Stamp), true, 0, clock.GetTimestamp());
            return new TeleportToPointNtf { PlayerInfo = All(citizen) };
        }
    }

    /// False when nobody could have come so far so fast: he stays where he was for everybody else.
    internal bool Move(Citizen citizen, MoveReq move)
    {
        if (move.MoveInfo is not { Position: { } position } place)
            return false;
        var (to, turn) = (Of(position), place.Rotate is { } rotate ? Of(rotate) : default);
        if (!(to.LengthSquared() < 1e10f) || !(turn.LengthSquared() < 1e8f))
            return false;
        lock (door)
        {
            var now = clock.GetTimestamp();
            citizen.Allowance = MathF.Min(LongestJump, citizen.Allowance + FastestMove * (float)clock.GetElapsedTime(citizen.LastMove, now).TotalSeconds);
            citizen.LastMove = now;
            var way = Vector3.Distance(citizen.Role.Place, to);
            if (way > (citizen.IsExpected ? Arrival : citizen.Allowance))
                return citizen.IsExpected;
            citizen.IsExpected = false;
            citizen.Allowance -= way;
            Put(citizen, to, turn);
            (citizen.Move.MoveTimeStamp, citizen.Move.State) = (citizen.Clock.Read(move.MoveStamp, Stamp), move.State);
            return true;
        }
    }

    void Put(Citizen citizen, Vector3 place, Vector3 turn)
    {
        citizen.Role = citizen.Role with { Place = place, Turn = turn };
        Set(citizen.Move.Transform!.Position!, place);
        Set(citizen.Move.Transform.Rotate!, turn);
        citizen.MovedIn = frame + 1;
    }

    internal void Act(Citizen citizen, Veyra.NetModule.Action action)
    {
        lock (door)
        {
            (citizen.Action ??= new()).CloneFrom(action);
            citizen.ActedIn = frame + 1;
        }
    }

    internal Role Dress(Citizen citizen, (int, int)[] outfit)
    {
        lock (door)
        {
            citizen.Role = citizen.Role with { Parts = outfit };
            roles.Save(citizen.Role);
            // They see him anew, with all that he is.
            foreach (var other in citizens.Values)
                other.Seen.Remove(citizen.Entity);
            return citizen.Role;
        }
    }

    EnterSceneRes Describe(Citizen citizen) => new()
    {
        AccountId = citizen.Role.AccountId, PlayerId = citizen.Role.Id, SceneUnique = SceneUnique, SceneServer = SceneServer, EntityId = citizen.Entity, RoleName = citizen.Role.Name,
        SceneCfgId = SceneCfgId, SceneType = new SceneTypeProto { SceneType = SceneTypeEnumProto.City }, SelfInfo = All(citizen),
        UserData = citizen.Belongings, NowTime = day.Now, ServerStartStamp = Stamp,
    };

    long Stamp => clock.GetUtcNow().ToUnixTimeMilliseconds();

    internal static Veyra.NetModule.Vector3 Of(Vector3 vector) => new() { X = vector.X, Y = vector.Y, Z = vector.Z };

    static Vector3 Of(Veyra.NetModule.Vector3 vector) => new(vector.X, vector.Y, vector.Z);

    static void Set(Veyra.NetModule.Vector3 target, Vector3 value) => (target.X, target.Y, target.Z) = (value.X, value.Y, value.Z);
}
