using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>
/// Computes the damage of collisions to vehicles and to people. The driver's client reports them; the server takes the speeds from the
/// movements that it has seen.
/// </summary>
sealed class Crashes : Feature
{
    /// <summary>Frames in a second.</summary>
    const int Second = 30;

    /// <summary>
    /// Fraction of the pause between two collisions by which the second report may come too early, because the first one was delayed.
    /// </summary>
    const double Slack = 1 / 3.0;

    /// <summary>Maximum distance in metres between a vehicle and what it hits.</summary>
    const float Near = 0.5f;

    /// <summary>Maximum age in seconds of the positions that clients have reported before a collision.</summary>
    const float Late = 0.1f;

    /// <summary>
    /// Factor for a vehicle's speed, which may have grown since its last position. Without it, some victims would fall only on the driver's
    /// screen.
    /// </summary>
    const float SpeedingUp = 1.2f;

    /// <summary>Maximum distance in metres between the middle of a vehicle and any part of it.</summary>
    const float LongestVehicle = 30;

    /// <summary>Damage of a hit at the front, compared to one at the side.</summary>
    const float Front = 2;

    /// <summary>Damage of a hit at the rear, compared to one at the side.</summary>
    const float Rear = 0.5f;

    /// <summary>Degrees on both sides of the nose or tail that count as front or rear.</summary>
    const float Ends = 22.5f;

    /// <summary>Maximum share of a vehicle's full health that one collision takes.</summary>
    const float Most = 0.5f;

    /// <summary>Height in metres below which a vehicle is in the sea. The quays are higher.</summary>
    const float Water = -0.6f;

    /// <summary>Seconds after a jump out of a vehicle in which a reported fall counts as part of the jump.</summary>
    const double Landing = 5;

    /// <summary>Seconds by which the report of broken parts may be earlier than that of the collision.</summary>
    const double Early = 2;

    /// <summary>
    /// Reported strength of parts that broke before the server knew of any damage, with the time of the report in seconds on its clock.
    /// </summary>
    readonly Dictionary<(Vehicle Vehicle, VehiclePart Part), (int Strength, double At)> early = [];

    /// <summary>
    /// Time at which the pause after the last collision ends, in seconds on the server's clock. The key is the vehicle and what it has hit,
    /// or 0 for a wall.
    /// </summary>
    readonly Dictionary<(ulong Vehicle, ulong Target), double> pauses = [];
    int frame;

    public Crashes(GameServer server) : base(server)
    {
        Answer(SceneCmd.ChangeDetachablePartsStatus, Weaken);
        Answer(SceneCmd.KillSelfVehicle, Drown);
    }

    double Now => Universe.Now;

    /// <summary>
    /// Row of the table CrashEvent with the damage to people, and the minimum speed that hurts them; null if the table is missing.
    /// </summary>
    CrashEvent? Rule => Server.Tables.CrashEvent.GetValueOrDefault(CrashRules.PeopleRow);

    internal override void Tick()
    {
        foreach (var ((vehicle, part), (strength, at)) in early)
            if (Now - at > Early || vehicle.Weaken(part, strength))
                early.Remove((vehicle, part));
        if (++frame % Second != 0)
            return;
        foreach (var (pair, _) in pauses.Where(pause => pause.Value < Now).ToArray())
            pauses.Remove(pair);
    }

    /// <summary>Takes health from burning vehicles once a second, until they explode.</summary>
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
            || !Vehicles.IsMovedBy(citizen, vehicle) || !IsSound(crash))
            return;
        var pause = entities.Find<Vehicle>(crash.TargetEntity) != null ? CrashRules.PauseOfPair : CrashRules.Pause;
        var end = pauses.GetValueOrDefault((crash.SelfEntity, crash.TargetEntity));
        if (Now < end - pause * Slack)
            return;
        pauses[(crash.SelfEntity, crash.TargetEntity)] = Math.Max(Now, end) + pause;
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
        // All clients get the same event, from which they calculate the same dents.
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

    /// <summary>Returns the factor for the damage of a hit from this direction.</summary>
    static float ShareAt(Vehicle vehicle, Vector3 from)
    {
        var way = from - vehicle.Place;
        var turn = MathF.Abs(MathF.IEEERemainder(MathF.Atan2(way.X, way.Z) * Angles.ToDegrees - vehicle.State.Transform!.Rotate!.Y, 360));
        return CrashRules.ShareAt(turn, Ends, Front, side: 1, Rear);
    }

    static bool IsSound(CrashData crash) =>
        float.IsFinite(crash.Speed + Moves.Sum(crash.HashPosition) + Moves.Sum(crash.CrashDirection));

    /// <summary>Returns the damage of a jump out of a vehicle, which clients report as a fall of height 1. Null for other falls.</summary>
    internal int? HarmOfJump(Citizen citizen, FallData fall)
    {
        if (fall.Height != 1 || citizen.Left is not var (vehicle, left) || Now - vehicle.LeftAt > Landing || Rule is not { } rule)
            return null;
        var speed = MathF.Min(fall.Speed, left * 3.6f);
        return (int)Math.Clamp(CrashRules.HarmOfJump(rule, speed), 0, int.MaxValue);
    }

    /// <summary>Hurts a player on foot, who falls and may get up again.</summary>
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

    /// <summary>Hurts a person of the city. At low speed, people only step aside.</summary>
    void Strike(Vehicle vehicle, Npc struck, CrashData crash, Citizen by)
    {
        var speed = vehicle.Pace.Lately(Now) * SpeedingUp;
        if (struck.Vitals.IsDead || Rule is not { } rule || speed * 3.6f < rule.minDamageSpeed
            || !vehicle.Touches(struck.Place, Near + 1 + Late * speed))
            return;
        crash.Speed = MathF.Min(crash.Speed, speed * 3.6f);
        struck.Scene!.Show(struck, new SceneEvent { EnumType = SceneEventType.Crash, Crash = crash });
        struck.Vitals.Hurt(HarmOf(crash, rule, by));
    }

    /// <summary>Returns the damage to a person on foot.</summary>
    static Harm HarmOf(CrashData crash, CrashEvent rule, Citizen by) =>
        new(HarmKind.Crash, Math.Max(CrashRules.HarmOfHit(rule, crash.Speed), 1), by.Entity);

    /// <summary>
    /// Kills the people in a vehicle that has exploded. Players are spared if the attacker may not hurt them, and a sunk vehicle kills
    /// nobody.
    /// </summary>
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
        if (citizen.Scene.Entities.Find<Vehicle>(request.VehicleEntity) is not { } vehicle || !Vehicles.IsMovedBy(citizen, vehicle))
            throw new RefusedException("The player doesn't control this vehicle.");
        foreach (var part in request.PartList)
            if (Server.Tables.VehiclePart.TryGetValue(part.CfgId, out var row) && !vehicle.Weaken(row, part.NowHp))
                early[(vehicle, row)] = (part.NowHp, Now);
    }

    /// <summary>Destroys the player's vehicle if the client says that it is in the sea, and the vehicle is low enough.</summary>
    void Drown(Citizen citizen, KillSelfVehicleReq request)
    {
        if (citizen.Seat is { Index: 0, Vehicle: { IsDead: false } vehicle } && vehicle.Place.Y < Water)
            vehicle.Vitals.Hurt(new Harm(HarmKind.Water, double.MaxValue));
    }
}
