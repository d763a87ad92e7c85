using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>
/// Manages the vehicles in all scenes: who sits in them, who drives, and where they are. Clients can act only for their own player.
/// </summary>
sealed class Vehicles : Feature
{
    /// <summary>Maximum distance in metres at which a player can use a vehicle.</summary>
    const float Reach = 6;

    /// <summary>Seconds for which a seat stays reserved for a player who has lost the connection.</summary>
    internal const double Patience = 30;

    /// <summary>Seconds of movement that a client may report at once, after its messages were delayed.</summary>
    const double Latest = 3;

    /// <summary>Seconds that a player who has got out may take to be near the vehicle on the server too.</summary>
    const double Landing = 4;

    /// <summary>Speed in metres a second below which a vehicle counts as standing.</summary>
    const float Standstill = 0.3f;

    /// <summary>Seconds after which the horn stops. The driver's client repeats the command once a second.</summary>
    const double HornTime = 1.5;

    /// <summary>Minimum seconds between two cars that a player takes out of the traffic.</summary>
    const double TrafficPause = 10;

    /// <summary>Maximum distance in metres between a player and a car to take out of the traffic.</summary>
    const float TrafficReach = 10;

    /// <summary>Tolerance in metres above and below the measured ground.</summary>
    const float Slack = 2;

    /// <summary>Maximum height in metres of a vehicle above the ground, or above a hill from which it leaps.</summary>
    const float Leap = 8;

    /// <summary>Distance in metres within which a vehicle lands after a leap.</summary>
    const float FarthestLeap = 250;

    /// <summary>Greatest possible height of a boat in metres, below the top of the quays.</summary>
    const float HighestWave = 0.3f;

    /// <summary>Height in metres below which the ground is under water.</summary>
    const float Sea = -1;

    /// <summary>Distance in metres from the water within which a boat may be, since the ground is measured on a coarse grid.</summary>
    const float Beach = 16;

    /// <summary>Frames between two searches for vehicles that nobody needs any more.</summary>
    const int TidyInterval = 30;

    /// <summary>Reserved seats.</summary>
    readonly List<Seat> kept = [];

    /// <summary>Seats whose horn is pressed, with the time in seconds on the server's clock.</summary>
    readonly Dictionary<Seat, double> horns = [];

    /// <summary>The last car that each role has taken out of the traffic.</summary>
    readonly Dictionary<ulong, (Vehicle Vehicle, double At)> taken = [];
    int frame;

    public Vehicles(GameServer server) : base(server)
    {
        Answer(SceneCmd.OnVehicle, GetOn);
        Answer(SceneCmd.OffVehicle, GetOff);
        Answer(SceneCmd.SwitchVehicleSeat, ChangeSeat);
        Answer(SceneCmd.PullFromVehicle, PullOut);
        Answer(SceneCmd.DriveVehicle, Drive);
        Answer(SceneCmd.VehicleOrNpcCorrect, Correct);
        Answer(SceneCmd.OpenVehicleDoor,
            (citizen, request) => SetDoor(citizen, request.VehicleEntity, request.DoorIndex, VehicleDoorStatus.Open));
        Answer(SceneCmd.CloseVehicleDoor,
            (citizen, request) => SetDoor(citizen, request.VehicleEntity, request.DoorIndex, VehicleDoorStatus.Close));
        Answer(SceneCmd.StartCarHorn, (citizen, request) => Honk(citizen, request.VehicleEntity, isPressed: true));
        Answer(SceneCmd.StopCarHorn, (citizen, request) => Honk(citizen, request.VehicleEntity, isPressed: false));
        Answer(SceneCmd.OnTrafficVehicle, TakeFromTraffic);
        Answer(SceneCmd.ChangeVehicleAudio, TuneIn);
        Park(Universe.City);
    }

    /// <summary>
    /// Puts the city's parked cars into a scene. With <paramref name="isWanted"/>, only those at places for which it returns true.
    /// </summary>
    internal void Park(Scene scene, Predicate<Vector3>? isWanted = null)
    {
        var kinds = Server.Tables.VehicleBase.Values.ToDictionary(static kind => Path.GetFileNameWithoutExtension(kind.prefab));
        foreach (var standing in Server.Tables.Standing)
            if (kinds.TryGetValue(standing.Model, out var kind) && isWanted?.Invoke(standing.Place) != false)
                scene.Entities.Add(Make(standing, kind));
    }

    double Now => Universe.Now;

    internal override void Tick()
    {
        frame++;
        for (var i = kept.Count - 1; i >= 0; i--)
            if (kept[i].Rider != null || kept[i].Vehicle.IsGone || Now - kept[i].KeptSince > Patience)
            {
                if (kept[i].Rider == null)
                    kept[i].Free();
                kept.RemoveAt(i);
            }
        // A car taken out of the traffic is visible only to the player who took it, until somebody gets in or some time has passed.
        foreach (var (role, (vehicle, since)) in taken)
            if (vehicle.IsGone && Now - since > TrafficPause)
                taken.Remove(role);
            else if (vehicle.OnlyFor != null && (vehicle.IsRidden || Now - since > Patience))
                vehicle.OnlyFor = null;
        foreach (var (seat, since) in horns)
            if (Now - since > HornTime)
                Silence(seat);
    }

    internal override void Tick(Scene scene)
    {
        if (frame % TidyInterval == 0)
            Tidy(scene);
    }

    Vehicle Make(Standing standing, VehicleBase kind)
    {
        var stages = kind.damageStage.Select(id => Server.Tables.DamageStage.GetValueOrDefault(id)).OfType<DamageStage>();
        var vehicle = new Vehicle(Universe.NewEntity(), standing, kind, [.. stages],
            new Budget(Server.Clock, VehicleLimits.Of(kind.vechicleType).Fastest, Latest));
        vehicle.Vitals.Died += harm =>
        {
            vehicle.DiedAt = Now;
            Server.Features.Get<Crashes>().TakeRiders(vehicle, harm);
            if (harm.Kind != HarmKind.Water && vehicle.Scene is { } scene)
                Hits.KnockBack(scene, vehicle.Place);
        };
        // A random station, as if the last driver had left the radio on. Bicycles have none.
        if (Server.Tables.AudioRadio.Count > 0 && kind.vechicleType != ConfigEnum.VehicleType.Bicycle)
            vehicle.TuneIn(Server.Tables.AudioRadio.Keys.ElementAt((int)(vehicle.Entity % (ulong)Server.Tables.AudioRadio.Count)));
        return vehicle;
    }

    /// <summary>Removes wrecks and abandoned vehicles. Those with a kerb return to it, when no player sees them.</summary>
    void Tidy(Scene scene)
    {
        foreach (var vehicle in scene.Entities.Stirring.OfType<Vehicle>().ToArray())
        {
            if (vehicle.IsGone || Array.Exists(vehicle.Seats, static seat => seat.IsTaken) || !vehicle.IsDead && !vehicle.IsAway)
                continue;
            var row = Server.Tables.Vehicle.Values.FirstOrDefault(row => row.vehicleType == vehicle.Kind.id);
            if (vehicle.IsDead && Now - vehicle.DiedAt > (row?.vanishAfterDead ?? 60))
            {
                scene.Entities.Remove(vehicle);
                if (!vehicle.HasKerb)
                    continue;
                var next = Make(vehicle.Home, vehicle.Kind);
                next.Hide();
                next.LeftAt = Now;
                scene.Entities.Add(next);
            }
            else if (!vehicle.IsDead && Now - vehicle.LeftAt > (row?.vanishWithoutPassenger ?? 300)
                && !scene.People.Any(citizen => citizen.SeenEntities.Contains(vehicle)))
            {
                if (vehicle.HasKerb)
                    vehicle.Return();
                else
                    scene.Entities.Remove(vehicle);
            }
        }
    }

    /// <summary>Reserves the seat of a player who has lost the connection, and frees that of a player who goes elsewhere.</summary>
    internal override void Leave(Citizen citizen)
    {
        if (citizen.Seat is not { } seat)
            return;
        seat.Vehicle.LeftAt = Now;
        if (citizen.Session.HasEnded)
        {
            seat.Keep(Now);
            kept.Add(seat);
        }
        else
            seat.Free();
    }

    /// <summary>Reserves a seat for a player who is on the way into the scene.</summary>
    internal void Reserve(Seat seat, ulong role)
    {
        seat.Reserve(role, Now);
        kept.Add(seat);
    }

    /// <summary>
    /// Puts a player who enters a scene back on the reserved seat, or beside a vehicle that now stands in the player's place.
    /// </summary>
    internal override void Arrive(Citizen citizen)
    {
        var seat = kept.Find(seat => seat.Role == citizen.Role.Id && seat.Rider == null);
        if (seat != null && citizen.Scene.Entities.Find<Vehicle>(seat.Vehicle.Entity) == seat.Vehicle)
        {
            seat.Take(citizen);
            return;
        }
        seat?.Free();
        var place = citizen.Role.Place;
        if (citizen.Scene.Entities.Near<Vehicle>(place, Reach).FirstOrDefault(vehicle => vehicle.Covers(place)) is { } car)
            citizen.Stand(car.Beside(place).FirstOrDefault(citizen.Scene.IsFree, place), citizen.Role.Turn);
    }

    void GetOn(Citizen citizen, OnVehicleReq request)
    {
        var vehicle = Near(citizen, request.VehicleEntity);
        if (citizen.Seat != null)
            throw new RefusedException("The player is already in a vehicle.");
        Free(citizen, vehicle, request.TargerSeatIndex).Take(citizen);
    }

    void ChangeSeat(Citizen citizen, SwitchVehicleSeatReq request)
    {
        var seat = citizen.Seat ?? throw new RefusedException("The player isn't in a vehicle.");
        var next = Free(citizen, seat.Vehicle, request.TargerSeatIndex);
        seat.Free();
        next.Take(citizen);
    }

    /// <summary>Pulls the driver out of a car, from the street or from the seat beside.</summary>
    static void PullOut(Citizen citizen, PullFromVehicleReq request)
    {
        var seat = Near(citizen, request.VehicleEntity).Seats.FirstOrDefault();
        if (seat?.Person is not { Mind: NeighbourMind driver } || citizen.Vitals.IsDead
            || citizen.Seat != null && citizen.Seat.Vehicle != seat.Vehicle)
            throw new RefusedException("There is no driver in this seat whom the player can pull out.");
        seat.Free();
        driver.BePulledOut(citizen);
    }

    static Seat Free(Citizen citizen, Vehicle vehicle, int index)
    {
        if (citizen.Vitals.IsDead)
            throw new RefusedException("The player is dead.");
        if (vehicle.IsDead)
            throw new RefusedException("The vehicle is a wreck.");
        if (vehicle.State.VehicleStatus!.IsLock)
            throw new RefusedException("The vehicle is locked.");
        if (index == 0 && vehicle.State.OwnerInfo is { OwnerRole: not 0 } owner && owner.OwnerRole != citizen.Role.Id)
            throw new RefusedException("The vehicle belongs to another player.");
        if (vehicle.OnlyFor?.Contains(citizen.Role.Id) == false)
            throw new RefusedException("The vehicle belongs to another player's mission.", Refusal.OthersThing);
        return (uint)index < (uint)vehicle.Seats.Length && vehicle.Seats[index] is { IsTaken: false } seat ? seat
            : throw new RefusedException("The seat is taken.");
    }

    void GetOff(Citizen citizen, OffVehicleReq request)
    {
        if (citizen.Seat == null)
            throw new RefusedException("The player isn't in a vehicle.");
        PutOut(citizen);
    }

    /// <summary>
    /// Frees the seat of a player who is in a vehicle. The player's own movements count again as soon as they are near the vehicle, or a
    /// little farther away after a jump out of a fast one.
    /// </summary>
    internal void PutOut(Citizen citizen)
    {
        var seat = citizen.Seat!;
        seat.Free();
        Silence(seat);
        seat.Vehicle.LeftAt = Now;
        citizen.Left = (seat.Vehicle, seat.Vehicle.Pace.Lately(Now));
        citizen.Expect(within: Reach + seat.Vehicle.Speed.Length(), until: Now + Landing);
    }

    /// <summary>Removes a vehicle. Players who sit in it get out first, and stand where it was.</summary>
    internal void Remove(Vehicle vehicle)
    {
        foreach (var seat in vehicle.Seats)
            if (seat.Rider is { } rider)
                PutOut(rider);
        vehicle.Scene?.Entities.Remove(vehicle);
    }

    void Drive(Citizen citizen, DriveVehicleReq request)
    {
        if (citizen.Seat is not { Index: 0, Vehicle: var vehicle })
            return;
        vehicle.Rolling = null;
        if (request is { LeanAngle: { } lean, Rotator: { } attitude } && IsSound(lean) && IsSound(attitude))
            vehicle.Lean(lean, attitude);
        Move(citizen, vehicle, request.Position, request.Rotate, request.Speed);
        if (request.Input is not { } input)
            return;
        if (IsSound(input))
            vehicle.Tell(update => update.VehicleInput = input);
        else
            citizen.NoteCheating("reports an impossible steering");
    }

    /// <summary>
    /// Moves vehicles that nobody drives, as clients report. Clients may disagree on who is nearest, so the server checks that.
    /// </summary>
    void Correct(Citizen citizen, UploadDataForCorrect upload)
    {
        foreach (var correction in upload.CorrectVehicleList)
            if (citizen.Scene.Entities.Find<Vehicle>(correction.EntityId) is { Driver: null } vehicle
                && (Server.Features.Get<Trailers>().Take(citizen, vehicle) || IsMovedBy(citizen, vehicle))
                && correction.Position is { } place)
            {
                if (correction is { LeanAngle: { } lean, Rotator: { } attitude } && IsSound(lean) && IsSound(attitude))
                    vehicle.Lean(lean, attitude);
                if (vehicle.Host != null)
                    Move(citizen, vehicle, place, correction.Rotate, correction.Speed);
                else if (MayRoll(vehicle, Scene.Of(place)))
                    Move(citizen, vehicle, place, correction.Rotate, correction.Speed, vehicle.Rolling!.Speed);
                else
                    Refuse(citizen, vehicle, $"pushes from {vehicle.Place} to {Scene.Of(place)}");
            }
    }

    /// <summary>
    /// Tells whether a vehicle without a driver can have moved there: by rolling on, by falling, or because another vehicle has hit it.
    /// </summary>
    bool MayRoll(Vehicle vehicle, Vector3 to)
    {
        if (vehicle.Scene!.GroundAround(to) is var (lowest, _) && to.Y < lowest - Slack)
            return false;
        var way = Vector3.Distance(vehicle.Place, to);
        if (vehicle.Rolling is not { IsOver: false } rolling)
            vehicle.Rolling = rolling = new Rolling(Server.Clock, vehicle.Pace.Lately(Now));
        var fall = FallOf(vehicle, to);
        if (rolling.IsFall && fall == 0)
            vehicle.Rolling = rolling = new Rolling(Server.Clock, 0);
        if (rolling.Spend(way))
            return true;
        var hit = vehicle.Scene!.Entities.Near<Vehicle>(vehicle.Place, Reach + Reach).Where(other => other.IsRidden && other != vehicle)
            .Select(other => (Vehicle: other, Speed: other.Pace.Lately(Now)))
            .Where(other => other.Speed > rolling.Speed && vehicle.Touches(other.Vehicle, 1 + other.Speed * 0.2f))
            .Select(static other => other.Speed).DefaultIfEmpty().Max();
        if (MathF.Max(hit, fall) <= rolling.Speed)
            return false;
        vehicle.Rolling = new Rolling(Server.Clock, MathF.Max(hit, fall), isFall: fall > hit);
        return vehicle.Rolling.Spend(way);
    }

    /// <summary>
    /// Returns the speed in metres a second that a falling vehicle can reach before it lands; 0 if the movement isn't a fall.
    /// </summary>
    static float FallOf(Vehicle vehicle, Vector3 to)
    {
        const float gravity = 9.81f;
        var way = to - vehicle.Place;
        return way.Y < 0 && (way with { Y = 0 }).Length() < -way.Y && vehicle.Scene!.GroundAround(vehicle.Place) is var (lowest, _)
            ? MathF.Sqrt(2 * gravity * MathF.Max(vehicle.Place.Y - lowest, 0)) : 0;
    }

    /// <summary>
    /// Tells whether a vehicle can be at this height. Aircraft can fly, boats need water, and other vehicles stay near the ground, except
    /// while they fall or leap from a hill.
    /// </summary>
    static bool IsCarried(Vehicle vehicle, Vector3 to)
    {
        if (vehicle.Limits.Highest is { } highest)
            return to.Y <= highest;
        if (vehicle.Limits.Floats)
            return to.Y <= HighestWave && vehicle.Scene!.GroundAround(to, Beach) is not { Lowest: > Sea };
        return vehicle.Scene!.GroundAround(to) is not var (_, top) || to.Y <= top + Leap || FallOf(vehicle, to) > 0
            || vehicle.Scene!.GroundAround(to, FarthestLeap) is var (_, hill) && to.Y <= hill + Leap;
    }

    /// <summary>
    /// Tells whether the player's client moves the vehicle. That is the driver's; after the driver has got out, the same one until the
    /// vehicle stands, and then that of the nearest player or driver.
    /// </summary>
    internal static bool IsMovedBy(Citizen citizen, Vehicle vehicle) => vehicle.Driver is { } driver ? driver == citizen :
        vehicle.Host != null ? vehicle.Host == citizen :
        vehicle.LastDriver is { } last && last.Session.Citizen == last && vehicle.Speed.Length() > Standstill ? last == citizen
            : IsNearest(citizen, vehicle);

    /// <summary>Applies the same rule as the clients. Bodies of players without a connection don't count.</summary>
    static bool IsNearest(Citizen citizen, Vehicle vehicle)
    {
        var (nearestOther, nearestDriver) = (float.MaxValue, float.MaxValue);
        foreach (var other in citizen.Scene.People)
        {
            if (other == citizen || other.IsAway || !vehicle.IsFor(other))
                continue;
            var away = Vector3.Distance(other.Role.Place, vehicle.Place);
            nearestOther = MathF.Min(nearestOther, away);
            if (Drives(other))
                nearestDriver = MathF.Min(nearestDriver, away);
        }
        return vehicle.IsFor(citizen) && EmptyVehicleRules.IsNearest(Vector3.Distance(citizen.Role.Place, vehicle.Place), Drives(citizen),
            nearestOther, nearestDriver);

        static bool Drives(Citizen somebody) => somebody.Seat is { Index: 0 };
    }

    /// <summary>Moves the vehicle, if that is possible. If not, the client is told where the vehicle really is.</summary>
    void Move(Citizen citizen, Vehicle vehicle, Protocol.Vector3? place, Protocol.Vector3? turn, Protocol.Vector3? speed,
        float fastest = float.MaxValue)
    {
        if (place == null || turn == null)
            return;
        var (to, angles, pace) = (Scene.Of(place), Scene.Of(turn), speed == null ? default : Scene.Of(speed));
        if (pace.Length() > fastest)
            pace *= fastest / pace.Length();
        if (to.LengthSquared() < 1e10f && angles.LengthSquared() < 1e8f && to.Y >= vehicle.Limits.Lowest && IsCarried(vehicle, to)
            && pace.LengthSquared() < vehicle.Limits.Fastest * vehicle.Limits.Fastest
            && vehicle.Way.Spend(Vector3.Distance(vehicle.Place, to)))
        {
            if (vehicle.Driver == null || vehicle.OpenWay.Follow(vehicle.Scene!, vehicle.Place, to))
            {
                vehicle.Move(to, angles, pace, Now);
                return;
            }
            // The reported way leads through a house, so the vehicle stands in front of it.
            vehicle.Move(vehicle.OpenWay.Last, angles, default, Now);
        }
        Refuse(citizen, vehicle, $"drives from {vehicle.Place} to {to} at {pace} m/s");
    }

    static void Refuse(Citizen citizen, Vehicle vehicle, string what)
    {
        vehicle.Tell(update => update.Transform = vehicle.State.Transform);
        citizen.NoteCheating(what + ", which is impossible");
    }

    static bool IsSound(Protocol.Vector3 angles) => Scene.Of(angles).LengthSquared() < 1e8f;

    static bool IsSound(VehicleInput input) =>
        float.IsFinite(input.ThrottleInput + input.BrakeInput + input.SteerInput + input.HandbrakeInput
        + input.ClutchInput + input.BoostInput + input.PitchInput + input.YawInput + input.RollInput);

    static void SetDoor(Citizen citizen, ulong entity, int index, VehicleDoorStatus status)
    {
        var vehicle = entity == 0 && citizen.Seat is { } seat ? seat.Vehicle : Near(citizen, entity);
        var doors = vehicle.State.VehicleStatus!.DoorList;
        if ((uint)index >= (uint)doors.Count || doors[index].Status == VehicleDoorStatus.Damage)
            throw new RefusedException("The vehicle has no such door, or the door is damaged.");
        vehicle.SetDoor(index, status);
    }

    void Honk(Citizen citizen, ulong entity, bool isPressed)
    {
        if (citizen.Seat is not { } seat || seat.Vehicle.Entity != entity)
            throw new RefusedException("The player isn't in this vehicle.");
        if (!isPressed)
        {
            Silence(seat);
            return;
        }
        horns[seat] = Now;
        seat.Vehicle.Honk(seat.Index, isPressed: true);
    }

    /// <summary>Changes the radio station for everybody in the vehicle.</summary>
    void TuneIn(Citizen citizen, ChangeVehicleAudioReq request)
    {
        if (citizen.Seat is { Vehicle: { State.VehicleStatus.AudioRadioCfgId: not 0 } vehicle }
            && Server.Tables.AudioRadio.ContainsKey(request.AudioId))
            vehicle.TuneIn(request.AudioId);
    }

    void Silence(Seat seat)
    {
        if (horns.Remove(seat))
            seat.Vehicle.Honk(seat.Index, isPressed: false);
    }

    /// <summary>Turns a car of the traffic, which only the player's client knows, into one for everybody.</summary>
    OnTrafficVehicleRes TakeFromTraffic(Citizen citizen, OnTrafficVehicleReq request)
    {
        if (citizen.Scene is not City)
            throw new RefusedException("There is no traffic in this scene.");
        if (!Server.Tables.VehicleBase.TryGetValue(request.VehicleCfgId, out var kind) || kind.vechicleType != ConfigEnum.VehicleType.Car
            || request.Location == null || request.Rotation == null)
            throw new RefusedException("The request doesn't describe a valid car.");
        var (place, turn) = (Scene.Of(request.Location), Scene.Of(request.Rotation));
        if (!(Vector3.Distance(place, citizen.Role.Place) <= TrafficReach) || !float.IsFinite(turn.LengthSquared()))
            throw new RefusedException("The car is too far away.");
        if (citizen.Seat != null)
            throw new RefusedException("The player is already in a vehicle.");
        if (taken.TryGetValue(citizen.Role.Id, out var last) && Now - last.At < TrafficPause)
            throw new RefusedException("The player took a car a moment ago.", Refusal.TooOften);
        if (Server.Tables.Ground.Around(place) is var (lowest, highest)
            && (place.Y < lowest - Slack || place.Y > highest + Slack))
            throw new RefusedException("The car isn't on the ground.");
        // Removes the car that the player took out of the traffic before, unless somebody sits in it.
        if (taken.TryGetValue(citizen.Role.Id, out last) && !Array.Exists(last.Vehicle.Seats, static seat => seat.Role != 0))
            last.Vehicle.Scene?.Entities.Remove(last.Vehicle);
        var colors = request.ColorList.Select(static color => (color.X & 255) << 16 | (color.Y & 255) << 8 | color.Z & 255).Take(2);
        var vehicle = Put(citizen.Scene, kind.id, place, turn.Y, colors);
        vehicle.OnlyFor = new HashSet<ulong> { citizen.Role.Id };
        taken[citizen.Role.Id] = (vehicle, Now);
        return new OnTrafficVehicleRes { VehicleEntity = vehicle.Entity };
    }

    /// <summary>Creates a vehicle that disappears when nobody has needed it for a while. The turn is in degrees.</summary>
    internal Vehicle Put(Scene scene, int kind, Vector3 place, float turn = 0, params IEnumerable<int> colors)
    {
        if (!Server.Tables.VehicleBase.TryGetValue(kind, out var found))
            throw new RefusedException($"There is no vehicle {kind}, only {string.Join(", ", Server.Tables.VehicleBase.Keys)}.");
        var vehicle = Make(new Standing(0, "", place.X, place.Y, place.Z, turn, [.. colors]), found);
        vehicle.LeftAt = Now;
        scene.Entities.Add(vehicle);
        return vehicle;
    }

    /// <summary>Creates a vehicle by the name of its model.</summary>
    internal Vehicle Put(Scene scene, string model, Vector3 place, float turn) => Put(scene, Server.Tables.VehicleBase.Values
        .FirstOrDefault(kind => Path.GetFileNameWithoutExtension(kind.prefab) == model)?.id ?? 0, place, turn);

    internal static Vehicle Near(Citizen citizen, ulong entity) =>
        citizen.Scene.Entities.Find<Vehicle>(entity) is { } vehicle && vehicle.IsFor(citizen)
        && Vector3.Distance(vehicle.Place, citizen.Role.Place) <= Reach ? vehicle
            : throw new RefusedException("The vehicle is too far away.");
}
