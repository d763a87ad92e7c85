using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Server.World;

/// What collisions do to vehicles, and to those who are struck. The driver's client tells of them; how hard they were, the speeds say
/// that the server has heard of.
sealed class Crashes : Feature
{
    /// In frames.
    const int Second = 30;

    /// Seconds between two crashes of the same two.
    const double Pause = 0.5;

    /// Metres between two that touch, and the seconds that their last moves may be old.
    const float Near = 0.5f, Late = 0.1f;

    /// Who speeds up is faster than he was just seen to be. Without this, somebody would fall on the driver's screen only.
    const float SpeedingUp = 1.2f;

    /// Metres; no part of one lies farther from its middle.
    const float LongestVehicle = 30;

    /// How much worse it is at the front, and how much less at the rear; degrees to both sides of the nose, and of the tail.
    const float Front = 2, Rear = 0.5f, Ends = 22.5f;

    /// Of its health that one crash takes at most.
    const float Most = 0.5f;

    /// The quay's ways lie higher.
    const float Water = -0.6f;

    /// Seconds in which somebody lands who has thrown himself out.
    const double Landing = 5;

    readonly Dictionary<(ulong, ulong), double> last = [];
    int frame;

    public Crashes(GameServer server) : base(server)
    {
        Answer(SceneCmd.ChangeDetachablePartsStatus, Weaken);
        Answer(SceneCmd.KillSelfVehicle, Drown);
    }

    double Now => Universe.Now;

    /// How fast somebody must drive to hurt people, and how much.
    CrashEvent? Rule => Server.Tables.CrashEvent.GetValueOrDefault(CrashRules.PeopleRow);

    internal override void Tick()
    {
        if (++frame % Second != 0)
            return;
        foreach (var (pair, _) in last.Where(crash => Now - crash.Value > Pause).ToArray())
            last.Remove(pair);
    }

    /// What burns does so until it blows up.
    internal override void Tick(Scene scene)
    {
        if (frame % Second != 0)
            return;
        foreach (var vehicle in scene.Entities.Stirring.OfType<Vehicle>().ToArray())
            if (vehicle.IsBurning)
                vehicle.Vitals.Hurt(new Harm(HarmKind.Fire, CrashRules.FireDamage, vehicle.LitBy));
    }

    internal void Take(Citizen citizen, CrashData crash)
    {
        var entities = citizen.Scene.Entities;
        if (entities.Find<Vehicle>(crash.SelfEntity) is not { IsDead: false } vehicle
            || !Vehicles.IsHis(citizen, vehicle) || !IsSound(crash)
            || last.TryGetValue((crash.SelfEntity, crash.TargetEntity), out var time) && Now - time < Pause)
            return;
        last[(crash.SelfEntity, crash.TargetEntity)] = Now;
        if (citizen.Scene.People.FirstOrDefault(other => other.Entity == crash.TargetEntity) is { } struck)
        {
            Strike(vehicle, struck, crash, citizen);
            return;
        }
        if (entities.Find<Npc>(crash.TargetEntity) is { } person)
        {
            Strike(vehicle, person, crash, citizen);
            return;
        }
        var speed = vehicle.Pace.Lately(Now);
        crash.Speed = MathF.Min(crash.Speed, speed);
        // All who are near see the same dents.
        if (crash.CrashDirection is { } place && Scene.Of(place).Length() < LongestVehicle && crash.Speed > 0)
            citizen.Scene.Show(citizen, new SceneEvent { EnumType = SceneEventType.Crash, Crash = crash });
        var damage = CrashRules.DamageAt(crash.Speed);
        var other = entities.Find<Vehicle>(crash.TargetEntity) is { IsDead: false } met
            && vehicle.Touches(met, Near + Late * (speed + met.Pace.Lately(Now))) ? met : null;
        if (crash.SelfDamage >= CrashRules.Shattered && speed + (other?.Pace.Lately(Now) ?? 0) >= vehicle.Limits.Shatters)
            vehicle.Vitals.Hurt(new Harm(HarmKind.Crash, double.MaxValue, citizen.Entity));
        Hit(vehicle, other?.Place ?? (crash.HashPosition is { } at ? new Vector3(at.X, at.Y, at.Z) : vehicle.Place));
        if (other != null)
            Hit(other, vehicle.Place);

        void Hit(Vehicle hurt, Vector3 from) => hurt.Vitals.Hurt(new Harm(HarmKind.Crash,
            Math.Min(damage * ShareAt(hurt, from), hurt.Vitals.Most * Most), citizen.Entity));
    }

    /// By where it was hit, seen from its middle.
    static float ShareAt(Vehicle vehicle, Vector3 from)
    {
        var way = from - vehicle.Place;
        var turn = MathF.Abs(MathF.IEEERemainder(MathF.Atan2(way.X, way.Z) * Angles.ToDegrees - vehicle.State.Transform!.Rotate!.Y, 360));
        return CrashRules.ShareAt(turn, Ends, Front, side: 1, Rear);
    }

    static bool IsSound(CrashData crash) =>
        float.IsFinite(crash.Speed + Moves.Sum(crash.HashPosition) + Moves.Sum(crash.CrashDirection));

    /// Null for a fall that is none out of a vehicle. Its height says so.
    internal int? HarmOfJump(Citizen citizen, FallData fall)
    {
        if (fall.Height != 1 || citizen.Left is not var (vehicle, left) || Now - vehicle.LeftAt > Landing || Rule is not { } rule)
            return null;
        var speed = MathF.Min(fall.Speed, left * 3.6f);
        return (int)Math.Clamp(CrashRules.HarmToPerson(rule, speed), 0, int.MaxValue);
    }

    /// He falls, and gets up again, if it hasn't killed him.
    void Strike(Vehicle vehicle, Citizen struck, CrashData crash, Citizen by)
    {
        var speed = vehicle.Pace.Lately(Now) * SpeedingUp;
        if (struck.Seat != null || struck.State.WantedStatusInfo is { PassiveMode: true } || speed * 3.6f < Rule?.minDamageSpeed
            || !vehicle.Touches(struck.Role.Place, Near + Late * speed))
            return;
        crash.Speed = MathF.Min(crash.Speed, speed * 3.6f);
        crash.SelfDamage = crash.TargetDamage = 0;
        struck.Scene.Show(struck, new SceneEvent { EnumType = SceneEventType.Crash, Crash = crash });
        if (Rule is { } rule && Health.MayHurt(by.Entity, struck))
            struck.Vitals.Hurt(HarmOf(crash, rule, by));
    }

    /// Of the city. Slowly, he only steps aside.
    void Strike(Vehicle vehicle, Npc struck, CrashData crash, Citizen by)
    {
        var speed = vehicle.Pace.Lately(Now) * SpeedingUp;
        if (struck.Vitals.IsDead || Rule is not { } rule || speed * 3.6f < rule.minDamageSpeed || !vehicle.Touches(struck.Place, Near + 1 + Late * speed))
            return;
        crash.Speed = MathF.Min(crash.Speed, speed * 3.6f);
        struck.Scene!.Show(struck, new SceneEvent { EnumType = SceneEventType.Crash, Crash = crash });
        struck.Vitals.Hurt(HarmOf(crash, rule, by));
    }

    /// To somebody on foot.
    static Harm HarmOf(CrashData crash, CrashEvent rule, Citizen by) =>
        new(HarmKind.Crash, Math.Max(CrashRules.HarmToPerson(rule, crash.Speed), 1), by.Entity);

    /// It has blown up or sunk. Water takes nobody along, and the others only those whom its wrecker may hurt.
    internal void TakeRiders(Vehicle vehicle, Harm harm)
    {
        if (harm.Kind == HarmKind.Water)
            return;
        foreach (var seat in vehicle.Seats)
            if (seat.Person is { } person)
                person.Vitals.Hurt(harm with { Amount = double.MaxValue });
            else if (seat.Rider is { } rider && Health.MayHurt(harm.By, rider))
                rider.Vitals.Hurt(harm with { Amount = double.MaxValue });
    }

    void Weaken(Citizen citizen, ChangeDetachablePartsStatusReq request)
    {
        if (citizen.Scene.Entities.Find<Vehicle>(request.VehicleEntity) is not { } vehicle || !Vehicles.IsHis(citizen, vehicle))
            throw new RefusedException("It isn't his.");
        foreach (var part in request.PartList)
            if (Server.Tables.VehiclePart.TryGetValue(part.CfgId, out var row))
                vehicle.Weaken(part.CfgId, part.NowHp, row.maxHp);
    }

    /// His word that he is in the sea counts when he is so low.
    void Drown(Citizen citizen, KillSelfVehicleReq request)
    {
        if (citizen.Seat is { Index: 0, Vehicle: { IsDead: false } vehicle } && vehicle.Place.Y < Water)
            vehicle.Vitals.Hurt(new Harm(HarmKind.Water, double.MaxValue));
    }
}
