using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>Handles the movements and actions that clients report, and ignores those that are impossible.</summary>
sealed class Moves : Feature
{
    /// <summary>Maximum speed on foot, in metres a second.</summary>
    const float Sprint = 10;

    /// <summary>Maximum speed of a fall, in metres a second.</summary>
    const float Fall = 60;

    /// <summary>
    /// Seconds of movement that a client may report at once, after its messages were delayed or the server was restarted.
    /// </summary>
    internal const double Latest = 6;

    /// <summary>Seconds after which a player who has jumped out of a vehicle or aircraft has lost its speed.</summary>
    const double Landing = 15;

    /// <summary>Maximum distance in metres between a vehicle and a player who stands on it.</summary>
    const float OnVehicle = 6;

    /// <summary>Maximum distance in metres from the middle of a lift's cabin, and from the place where people come out.</summary>
    const float InLift = 1.5f;

    /// <summary>
    /// Maximum size in bytes of an action, which describes how a player moves and what is in the hands. It is sent to all who see the
    /// player.
    /// </summary>
    const int LongestAction = 2048;

    public Moves(GameServer server) : base(server)
    {
        Answer(SceneCmd.MoveReq, Move);
        Answer(SceneCmd.Action, Act);
        // Nothing to do for this command: the player's moves show the arrival.
        Answer(SceneCmd.TeleportFinish, static (Citizen _, TeleportFinishReq _) => { });
        // The client keeps the order to fly until it gets another, and would follow it again after entering a scene.
        Answer(SceneCmd.ControlMoveEvent, static (Citizen citizen, ControlMoveEvent _) =>
            citizen.TellSelf(update => update.MovementInfo = new MovementProto { ControlEntity = citizen.Entity }));
    }

    /// <summary>
    /// Returns the least time in seconds in which a player can reach a place on foot. A vehicle that the player has just left, or stands
    /// on, adds its speed.
    /// </summary>
    double TimeFor(Citizen citizen, Vector3 to)
    {
        var way = to - citizen.Role.Place;
        var pace = citizen.Left is var (left, speed) && Universe.Now - left.LeftAt < Landing ? MathF.Max(speed, Sprint) : Sprint;
        if ((way with { Y = 0 }).Length() > 1)
            foreach (var vehicle in citizen.Scene.Entities.Near<Vehicle>(to, OnVehicle))
                pace = MathF.Max(pace, vehicle.Pace.Lately(Universe.Now));
        return (way with { Y = MathF.Max(way.Y, 0) }).Length() / pace + MathF.Max(-way.Y, 0) / Fall;
    }

    /// <summary>
    /// Moves a player to the reported position. Ignores positions that nobody could have reached so fast, so others see the player at the
    /// old place.
    /// </summary>
    void Move(Citizen citizen, MoveReq move)
    {
        // Until the player has loaded the scene, the messages still describe the previous one.
        if (!citizen.IsLoaded || move.MoveInfo is not { Position: { } position } place)
            return;
        var stamp = citizen.Clock.Read(move.MoveStamp, Universe.Stamp);
        if (citizen.Seat != null)
        {
            // The vehicle determines the position. The state shows others how the player moves inside it.
            citizen.Scene.Put(citizen, citizen.Role.Place, citizen.Role.Turn, stamp, move.State);
            Server.Features.Get<Runs>().Drive(citizen, stamp, Scene.Of(position));
            return;
        }
        var to = Scene.Of(position);
        var turn = place.Rotate is { } rotate ? Scene.Of(rotate) : default;
        if (!(to.LengthSquared() < 1e10f) || !(turn.LengthSquared() < 1e8f))
        {
            citizen.NoteCheating("reports an impossible movement");
            return;
        }
        var way = Vector3.Distance(citizen.Role.Place, to);
        if (citizen.IsExpected && way > citizen.Arrival)
        {
            if (Universe.Now > citizen.ArrivesUntil)
                citizen.Session.Push(SceneCmd.TeleportToPointNtf, citizen.Scene.Teleport(citizen, citizen.Role.Place, citizen.Role.Turn));
            return;
        }
        var isRide = IsLiftRide(citizen, to);
        var time = !citizen.Scene.CanReach(citizen, to) ? double.PositiveInfinity : citizen.IsExpected || isRide ? 0 : TimeFor(citizen, to);
        if (!Universe.Ways.Spend(citizen.Role.Id, time))
        {
            citizen.NoteCheating("reports an impossible movement");
            // The player could never reach the reported position in time, so the client is moved back.
            if (time > Latest)
                citizen.Session.Push(SceneCmd.TeleportToPointNtf, citizen.Scene.Teleport(citizen, citizen.Role.Place, citizen.Role.Turn));
            return;
        }
        if (!isRide && !citizen.OpenWay.Follow(citizen.Scene, citizen.Role.Place, to))
        {
            citizen.NoteCheating("walks through a house");
            citizen.Session.Push(SceneCmd.TeleportToPointNtf, citizen.Scene.Teleport(citizen, citizen.OpenWay.Last, citizen.Role.Turn));
            return;
        }
        citizen.IsExpected = false;
        citizen.Scene.Put(citizen, to, turn, stamp, move.State);
    }

    /// <summary>Tells whether a movement leads from the cabin of a lift to where its passengers come out.</summary>
    bool IsLiftRide(Citizen citizen, Vector3 to)
    {
        foreach (var lift in Server.Tables.ClientTp.Values)
            if (lift.sceneId == citizen.Scene.Number && Vector3.Distance(citizen.Role.Place, lift.prefabPosition) < InLift
                && Vector3.Distance(to, lift.tpPosition) < InLift)
                return true;
        return false;
    }

    void Act(Citizen citizen, ActionReq request)
    {
        if (request.HitData.Count + request.CrashData.Count + request.FallData.Count + request.ShotData.Count > UploadLimits.Records)
        {
            citizen.NoteCheating("reports too many actions at once");
            return;
        }
        foreach (var fall in request.FallData)
            if (!Server.Features.Get<Health>().TakeFall(citizen, fall))
                citizen.NoteCheating("reports an impossible fall");
        foreach (var shot in request.ShotData)
            if (!Server.Features.Get<Weapons>().Fire(citizen, shot))
                citizen.NoteCheating("reports an impossible shot");
        foreach (var hit in request.HitData)
        {
            var isPossible = hit.AttackEntity == citizen.Entity ? Server.Features.Get<Hits>().Take(citizen, hit)
                : Server.Features.Get<Health>().TakeHit(citizen, hit);
            if (!isPossible)
                citizen.NoteCheating("reports an impossible hit");
        }
        foreach (var crash in request.CrashData)
            Server.Features.Get<Crashes>().Take(citizen, crash);
        if (request.Action is not { } action)
            return;
        if (action.Size() > LongestAction || !IsSound(action))
            citizen.NoteCheating("reports an invalid action");
        else
            citizen.TellOthers(update => update.Action = action);
    }

    /// <summary>
    /// Returns false if the action contains a number that isn't finite, which would break the player's body on all clients that see it.
    /// </summary>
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
