using System.Collections.Concurrent;
using Veyra.Protocol;

namespace Veyra.Server.World;

/// Where people go, and what they do there. It believes no client.
sealed class Moves : Feature
{
    /// <summary>Metres a second that nobody exceeds on his feet, and in a fall.</summary>
    const float Sprint = 10, Fall = 60;

    /// <summary>Seconds of way that late messages, or those after a crash of the server, may make up for.</summary>
    const double Latest = 6;

    /// <summary>Seconds after which whoever has jumped out of a vehicle, or out of the sky, has lost its speed.</summary>
    const double Landing = 15;

    /// <summary>Metres from the middle of a vehicle to who stands on it.</summary>
    const float OnVehicle = 6;

    /// An action tells how somebody moves and what he holds. It goes on to all who see him, so it must be short.
    const int LongestAction = 2048;

    /// Hits, crashes, falls and shots in a tenth of a second.
    const int MostRecords = 50;

    /// By role, since coming in again is no way to travel.
    readonly ConcurrentDictionary<ulong, Budget> ways = new();

    public Moves(GameServer server) : base(server)
    {
        Answer(SceneCmd.MoveReq, Move);
        Answer(SceneCmd.Action, Act);
        // His moves show that he has arrived, and the server moves its own people itself.
        Answer(SceneCmd.TeleportFinish, static (Citizen _, TeleportFinishReq _) => { });
        Answer(SceneCmd.ControlMoveEvent, static (Citizen _, ControlMoveEvent _) => { });
        // How long he has run or driven makes nobody better at it here.
        Answer(SceneCmd.UploadAttributeAction, static (Citizen _, UploadAttributeActionReq _) => { });
    }

    /// <summary>Counts seconds that his way takes at least.</summary>
    internal Budget WayOf(ulong role) => ways.GetOrAdd(role, _ => new Budget(Server.Clock, perSecond: 1, Latest));

    /// <summary>Returns the seconds that somebody on foot needs at least. A vehicle that he has left, or stands on, carries him.</summary>
    double TimeFor(Citizen citizen, Vector3 to)
    {
        var way = to - citizen.Role.Place;
        var pace = citizen.Left is var (left, speed) && Universe.Now - left.LeftAt < Landing ? MathF.Max(speed, Sprint) : Sprint;
        if ((way with { Y = 0 }).Length() > 1)
            foreach (var vehicle in citizen.Scene.Entities.Near<Vehicle>(to, OnVehicle))
                pace = MathF.Max(pace, vehicle.Pace.Lately(Universe.Now));
        return (way with { Y = MathF.Max(way.Y, 0) }).Length() / pace + MathF.Max(-way.Y, 0) / Fall;
    }

    /// Where nobody could have come so fast, he isn't: he stays where he was for everybody else.
    void Move(Citizen citizen, MoveReq move)
    {
        // Until he has arrived, he still tells of the scene that he has left.
        if (!citizen.IsLoaded || move.MoveInfo is not { Position: { } position } place)
            return;
        var stamp = citizen.Clock.Read(move.MoveStamp, Universe.Stamp);
        if (citizen.Seat != null)
        {
            // The vehicle says where he is. How he moves in it, others see by his state.
            citizen.Scene.Put(citizen, citizen.Role.Place, citizen.Role.Turn, stamp, move.State);
            Server.Features.Get<Runs>().Drive(citizen, stamp, Scene.Of(position));
            return;
        }
        var to = Scene.Of(position);
        var turn = place.Rotate is { } rotate ? Scene.Of(rotate) : default;
        if (!(to.LengthSquared() < 1e10f) || !(turn.LengthSquared() < 1e8f))
        {
            citizen.NoteCheating("moves as nobody can");
            return;
        }
        var way = Vector3.Distance(citizen.Role.Place, to);
        if (citizen.IsExpected && way > citizen.Arrival)
        {
            if (Universe.Now > citizen.ArrivesUntil)
                citizen.Session.Push(SceneCmd.TeleportToPointNtf, citizen.Scene.Teleport(citizen, citizen.Role.Place, citizen.Role.Turn));
            return;
        }
        var time = citizen.IsExpected ? 0 : TimeFor(citizen, to);
        if (!citizen.Way.Spend(time))
        {
            citizen.NoteCheating("moves as nobody can");
            // From so far away he would never be heard again.
            if (time > Latest)
                citizen.Session.Push(SceneCmd.TeleportToPointNtf, citizen.Scene.Teleport(citizen, citizen.Role.Place, citizen.Role.Turn));
            return;
        }
        citizen.IsExpected = false;
        citizen.Scene.Put(citizen, to, turn, stamp, move.State);
    }

    void Act(Citizen citizen, ActionReq request)
    {
        if (request.HitData.Count + request.CrashData.Count + request.FallData.Count + request.ShotData.Count > MostRecords)
        {
            citizen.NoteCheating("does more than anybody can");
            return;
        }
        foreach (var fall in request.FallData)
            if (!Server.Features.Get<Health>().TakeFall(citizen, fall))
                citizen.NoteCheating("falls as nobody can");
        foreach (var shot in request.ShotData)
            if (!Server.Features.Get<Weapons>().Fire(citizen, shot))
                citizen.NoteCheating("fires as nobody can");
        foreach (var hit in request.HitData)
            if (!(hit.AttackEntity == citizen.Entity ? Server.Features.Get<Hits>().Take(citizen, hit) : Server.Features.Get<Health>().TakeHit(citizen, hit)))
                citizen.NoteCheating("hits as nobody can");
        foreach (var crash in request.CrashData)
            Server.Features.Get<Crashes>().Take(citizen, crash);
        if (request.Action is not { } action)
            return;
        if (action.Size() > LongestAction || !IsSound(action))
            citizen.NoteCheating("does more than anybody can");
        else
            citizen.TellOthers(update => update.Action = action);
    }

    /// One number that is none, and the bodies of all who see it fall apart.
    static bool IsSound(Protocol.Action action)
    {
        var sum = action.Speed + Sum(action.InputXy) + Sum(action.WeaponXy) + Sum(action.ClimbPoint);
        foreach (var time in action.StateTime)
            sum += time;
        foreach (var weight in action.LayerWeight)
            sum += weight;
        return float.IsFinite(sum);
    }

    static float Sum(Protocol.Vector2? vector) => vector == null ? 0 : vector.X + vector.Y;

    internal static float Sum(Protocol.Vector3? vector) => vector == null ? 0 : vector.X + vector.Y + vector.Z;
}
