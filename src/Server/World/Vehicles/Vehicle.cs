using static Veyra.Config.ConfigConst;
using Veyra.Config;
using Veyra.Protocol;
using IVector3 = Veyra.Protocol.IVector3;
using Quaternion = System.Numerics.Quaternion;

namespace Veyra.Server.World;

/// <summary>A vehicle in a scene, with its seats and the state that clients see.</summary>
sealed class Vehicle : SceneEntity
{
    /// <summary>Distance in metres from its kerb up to which a parked car counts as not moved.</summary>
    const float AtHome = 0.5f;

    /// <summary>Height in metres above the middle within which people and other vehicles can touch it.</summary>
    const float Height = 2;

    /// <summary>Strength that the parts can lose together for each point of health that the vehicle has lost.</summary>
    const double PartsPerHealth = 10;

    readonly Standing home;
    readonly DamageStage[] stages;
    bool isSpoilt;

    /// <summary>Strength that all parts together have lost since the last repair.</summary>
    int partsLost;

    internal Vehicle(ulong entity, Standing home, VehicleBase kind, DamageStage[] stages, Budget way) : base(entity)
    {
        this.stages = stages;
        this.home = home;
        Kind = kind;
        Limits = VehicleLimits.Of(kind.vechicleType);
        Way = way;
        Seats = [.. Enumerable.Range(0, kind.seatNum).Select(index => new Seat(this, index))];
        State = new VehicleDataUpdate
        {
            EntityId = entity,
            BaseInfo = new VehicleBaseInfo
                { VehicleBaseId = kind.id, LicenseId = PlateOf(home.Number > 0 ? home.Number : (int)(entity % int.MaxValue)) },
            Transform = new TransformSnapShot { Position = new(), Rotate = new() },
            VehicleStatus = new VehicleStatus { Speed = new() },
            DestructibleInfo = new DestructibleObjectStatus { CanUse = true },
            BaseStatus = new BaseStatus(),
            EditorInfo = new EditorInfo { LevelEntity = (ulong)home.Number, AssetFlagId = home.Number > 0 ? 0 : 1 },
            GasInfo = Vitals.Info,
        };
        foreach (var color in home.Colors)
            State.BaseInfo.ColorList.Add(new IVector3 { X = color >> 16 & 255, Y = color >> 8 & 255, Z = color & 255 });
        foreach (var seat in Seats)
        {
            State.VehicleStatus.SeatList.Add(new VehicleSeatInfo { SeatIndex = seat.Index, IsDriver = seat.Index == 0 });
            State.VehicleStatus.DoorList.Add(new VehicleDoorInfo { DoorIndex = seat.Index });
        }
        Stand(home.Place, new Vector3(0, home.Turn, 0));
        ForgetNews();
        Vitals.Changed += TellHealth;
    }

    internal VehicleBase Kind { get; }

    internal VehicleLimits Limits { get; }

    internal Seat[] Seats { get; }

    /// <summary>The player at the wheel; null if there is none, and for trailers.</summary>
    internal Citizen? Driver => Seats.Length > 0 ? Seats[0].Rider : null;

    /// <summary>Limits the distance in metres that the vehicle can have moved.</summary>
    internal Budget Way { get; }

    internal OpenWay OpenWay { get; } = new();

    /// <summary>Rotation about the three axes, in degrees.</summary>
    internal Vector3 Turn { get; private set; }

    internal Quaternion Rotation => Quaternion.CreateFromYawPitchRoll(Turn.Y * MathF.PI / 180, 0, 0);

    /// <summary>Speed in metres a second.</summary>
    internal Vector3 Speed { get; private set; }

    /// <summary>The last player at the wheel, whose client moves the vehicle until it stands, even after getting out.</summary>
    internal Citizen? LastDriver { get; private set; }

    /// <summary>True if a player sits in the vehicle.</summary>
    internal bool IsRidden { get; private set; }

    /// <summary>
    /// The player whose client moves the vehicle, if a person of the city drives it or it is being towed. Otherwise null.
    /// </summary>
    internal Citizen? Host { get; set; }

    internal Standing Home => home;

    /// <summary>True for cars that the city has parked at a kerb. Others were created later and disappear when nobody needs them.</summary>
    internal bool HasKerb => home.Number > 0;

    /// <summary>True if the vehicle isn't at its kerb, or has none.</summary>
    internal bool IsAway { get; private set; }

    /// <summary>Time at which the last person got out, in seconds on the server's clock.</summary>
    internal double LeftAt { get; set; }

    /// <summary>Time at which the vehicle was destroyed, in seconds on the server's clock.</summary>
    internal double DiedAt { get; set; }

    internal Pace Pace { get; } = new();

    /// <summary>Limits the movements of the vehicle while nobody drives it; null while somebody does.</summary>
    internal Rolling? Rolling { get; set; }

    internal override Vitals Vitals { get; } = new(most: 1000);

    internal bool IsDead => Vitals.IsDead;

    /// <summary>True in the last stage of damage. The vehicle burns until it explodes, which leaves time to get out.</summary>
    internal bool IsBurning => !IsDead && stages.Length > 0 && State.DestructibleInfo!.DamageStageId == stages[^1].id;

    /// <summary>Entity of the attacker who set the vehicle on fire; 0 for none.</summary>
    internal ulong LitBy { get; private set; }

    /// <summary>Complete state for clients that see the vehicle for the first time.</summary>
    internal VehicleDataUpdate State { get; }

    /// <summary>Changes since the last frame.</summary>
    internal VehicleDataUpdate News { get; } = new();

    bool HasNews { get; set; }

    /// <summary>
    /// True if the vehicle has to be looked at in each frame. This must be quick, since it is read for thousands of vehicles.
    /// </summary>
    internal override bool IsStirring => HasNews || IsRidden || IsAway || isSpoilt;

    /// <summary>
    /// Everybody sees a vehicle in which a player drives around, since the player would otherwise fly through the streets. This doesn't
    /// apply to its first place, where several missions may put up their vehicles at the same time.
    /// </summary>
    internal override bool IsFor(Citizen citizen)
    {
        const float first = 8;
        return IsRidden && Vector3.DistanceSquared(Place, home.Place) > first * first || base.IsFor(citizen);
    }

    /// <summary>
    /// Clients draw a parked car as part of the street until its player comes near. Vehicles with players are visible as far as people are.
    /// Clients must also know of a car that has left its kerb when they see that kerb.
    /// </summary>
    internal override bool IsSeenFrom(Vector3 eye, bool isKnown)
    {
        const float standing = 150, street = 250, further = 30;
        var more = isKnown ? further : 0;
        var reach = (IsRidden ? Limits.Sight : IsAway ? street : standing) + more;
        return Vector3.DistanceSquared(eye, Place) <= reach * reach || HasKerb && IsAway
            && Vector3.Distance(eye, home.Place) <= street + more;
    }

    internal bool Covers(Vector3 place)
    {
        var inside = Vector3.Transform(place - Place, Quaternion.Inverse(Rotation));
        return MathF.Abs(inside.X) < Limits.HalfWidth && MathF.Abs(inside.Y) < Height
            && MathF.Abs(inside.Z) < Limits.HalfLength;
    }

    /// <summary>Tells whether a person at this place touches the vehicle, with a tolerance in metres.</summary>
    internal bool Touches(Vector3 place, float slack)
    {
        var way = place - Place;
        return MathF.Abs(way.Y) < Height + slack && MathF.Abs(Vector3.Dot(way, Right)) < Limits.HalfWidth + slack
            && MathF.Abs(Vector3.Dot(way, Ahead)) < Limits.HalfLength + slack;
    }

    /// <summary>Tells whether two vehicles touch, with a tolerance in metres.</summary>
    internal bool Touches(Vehicle other, float slack)
    {
        var way = other.Place - Place;
        if (MathF.Abs(way.Y) > Height + slack)
            return false;
        foreach (var axis in (ReadOnlySpan<Vector3>)[Right, Ahead, other.Right, other.Ahead])
            if (MathF.Abs(Vector3.Dot(way, axis)) > ReachAlong(axis) + other.ReachAlong(axis) + slack)
                return false;
        return true;
    }

    float ReachAlong(Vector3 axis) =>
        MathF.Abs(Vector3.Dot(Right, axis)) * Limits.HalfWidth + MathF.Abs(Vector3.Dot(Ahead, axis)) * Limits.HalfLength;

    Vector3 Right => Vector3.Transform(Vector3.UnitX, Rotation);

    Vector3 Ahead => Vector3.Transform(Vector3.UnitZ, Rotation);

    /// <summary>Returns places for people who get out on the side of this point, one for each seat.</summary>
    internal IEnumerable<Vector3> Beside(Vector3 place)
    {
        var door = Place + Right * (Vector3.Dot(place - Place, Right) < 0 ? -1 : 1) * (Limits.HalfWidth + 0.6f);
        for (var i = 0; i < Seats.Length; i++)
            yield return door - Ahead * (i * Scene.Apart);
    }

    /// <summary>Returns the place beside the vehicle where a person stands after getting out of this seat.</summary>
    internal Vector3 DoorOf(int seat) =>
        Place + Right * ((seat % 2 == 0 ? -1 : 1) * (Limits.HalfWidth + 0.7f)) - Ahead * (seat / 2 * Scene.Apart);

    /// <summary>Changes the state, and sends the change to all clients that see the vehicle. The new values are copied.</summary>
    internal void Tell(Action<VehicleDataUpdate> change)
    {
        change(State);
        change(News);
        HasNews = true;
    }

    internal override void Write(FrameDataUpdate frame, bool isWhole)
    {
        if (isWhole || HasNews)
            frame.Vehicles.ApplyOneData(isWhole ? State : News);
    }

    internal override void ForgetNews()
    {
        HasNews = false;
        News.Clear();
        News.EntityId = Entity;
    }

    /// <summary>Sets how a two-wheeler leans. It is sent with the next movement.</summary>
    internal void Lean(Protocol.Vector3 angles, Protocol.Vector3 attitude) =>
        (State.VehicleStatus!.LeanAngle, State.VehicleStatus.Rotator) = (angles, attitude);

    /// <summary>Moves the vehicle with everybody in it.</summary>
    internal void Move(Vector3 place, Vector3 turn, Vector3 speed, double now)
    {
        var wasAway = IsAway;
        Stand(place, turn);
        if (IsAway != wasAway && HasKerb)
            Tell(update => update.EditorInfo = new EditorInfo { LevelEntity = (ulong)home.Number, AssetFlagId = wasAway ? 0 : 1 });
        Speed = speed;
        Pace.Note(place, speed.Length(), now);
        Scene.Set(State.VehicleStatus!.Speed!, speed);
        News.Transform = State.Transform;
        TellStatus();
        foreach (var seat in Seats)
        {
            seat.Rider?.Stand(place, turn);
            seat.Person?.Ride(place, turn.Y);
        }
    }

    internal void TellOfSeats()
    {
        foreach (var seat in Seats)
            State.VehicleStatus!.SeatList[seat.Index].PassengerId = seat.Rider?.Entity ?? seat.Person?.Entity ?? 0;
        IsRidden = Array.Exists(Seats, static seat => seat.Rider != null);
        LastDriver = Driver ?? LastDriver;
        TellStatus();
    }

    internal void SetDoor(int index, VehicleDoorStatus status)
    {
        State.VehicleStatus!.DoorList[index].Status = status;
        TellStatus();
    }

    /// <summary>Presses or releases the horn of a seat; each seat has its own.</summary>
    internal void Honk(int seat, bool isPressed)
    {
        var horns = State.VehicleStatus!.ActiveCarHornList;
        if (horns.Contains(seat) == isPressed)
            return;
        if (isPressed)
            horns.Add(seat);
        else
            horns.Remove(seat);
        TellStatus();
    }

    /// <summary>Updates the stage of damage, which is the worst one that the health has reached. Water puts out a fire.</summary>
    void TellHealth(Harm? harm)
    {
        var wasBurning = IsBurning;
        var stage = harm is { Kind: HarmKind.Water } || Vitals.IsWhole ? null : Array.FindLast(stages, stage => Vitals.Health <= stage.hp);
        var status = new DestructibleObjectStatus { DamageStageId = stage?.id ?? 0, CanUse = !IsDead && stage?.canUse != false };
        Tell(update => update.GasInfo = Vitals.Info);
        if (status.DamageStageId != State.DestructibleInfo!.DamageStageId || status.CanUse != State.DestructibleInfo.CanUse)
            Tell(update => update.DestructibleInfo = status);
        isSpoilt = IsDead || IsBurning;
        if (IsBurning && !wasBurning)
            LitBy = harm?.By ?? 0;
        if (IsDead != State.BaseStatus!.IsDead)
            Tell(update => update.BaseStatus = new BaseStatus { IsDead = IsDead });
    }

    /// <summary>
    /// Lowers the strength of a part. Parts never become stronger this way. Returns false if the vehicle isn't damaged enough for that.
    /// </summary>
    internal bool Weaken(VehiclePart part, int strength)
    {
        var parts = State.VehicleStatus!.PartList;
        var known = parts.Find(known => known.CfgId == part.id);
        var loss = (known?.NowHp ?? part.maxHp) - Math.Max(strength, 0);
        if (loss <= 0)
            return true;
        if (partsLost + loss > (Vitals.Most - Vitals.Health) * PartsPerHealth)
            return false;
        partsLost += loss;
        if (known == null)
            parts.Add(known = new VehiclePartProto { CfgId = part.id });
        known.NowHp = Math.Max(strength, 0);
        TellStatus();
        return true;
    }

    /// <summary>Repairs the vehicle. All parts are sent with their full strength, so that clients put them back.</summary>
    internal void Mend(Dictionary<int, VehiclePart> parts)
    {
        var status = State.VehicleStatus!;
        foreach (var part in status.PartList)
            part.NowHp = parts[part.CfgId].maxHp;
        partsLost = 0;
        foreach (var door in status.DoorList)
            door.Status = VehicleDoorStatus.Close;
        Vitals.Heal();
        TellStatus();
    }

    /// <summary>Puts the vehicle back to its kerb in its original condition. Call it only while no client sees the vehicle.</summary>
    internal void Return()
    {
        var status = State.VehicleStatus!;
        status.PartList.Clear();
        partsLost = 0;
        foreach (var door in status.DoorList)
            door.Status = VehicleDoorStatus.Close;
        Vitals.Heal();
        Move(home.Place, new Vector3(0, home.Turn, 0), default, 0);
        ForgetNews();
    }

    /// <summary>Hides the vehicle below the ground until it can return, so that clients show an empty kerb.</summary>
    internal void Hide() => Move(home.Place with { Y = -500 }, default, default, 0);

    /// <summary>Lets nobody get in.</summary>
    internal void Lock()
    {
        State.VehicleStatus!.IsLock = true;
        TellStatus();
    }

    internal void TuneIn(int station)
    {
        State.VehicleStatus!.AudioRadioCfgId = station;
        TellStatus();
    }

    /// <summary>Sends the whole status, since clients treat missing list entries as removed.</summary>
    void TellStatus()
    {
        News.VehicleStatus = State.VehicleStatus;
        HasNews = true;
    }

    void Stand(Vector3 place, Vector3 turn)
    {
        (Place, Turn) = (place, turn);
        IsAway = !HasKerb || Vector3.DistanceSquared(place, home.Place) > AtHome * AtHome;
        Scene.Set(State.Transform!.Position!, place);
        Scene.Set(State.Transform.Rotate!, turn);
    }

    /// <summary>Returns the plate for a number: that of its kerb, or of the entity. The same car has the same plate every day.</summary>
    internal static string PlateOf(int number)
    {
        const string signs = "0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ";
        return new string(new Random(number).GetItems<char>(signs, 6));
    }
}
