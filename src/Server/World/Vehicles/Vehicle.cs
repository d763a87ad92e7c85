using static Veyra.Config.ConfigConst;
using Veyra.Config;
using Veyra.Protocol;
using IVector3 = Veyra.Protocol.IVector3;
using Quaternion = System.Numerics.Quaternion;

namespace Veyra.Server.World;

/// A vehicle, who sits in it, and what others hear of it.
sealed class Vehicle : SceneEntity
{
    /// Metres that it may have rolled and still stand at its kerb. The flag in its EditorInfo is 1 while it is elsewhere.
    const float AtHome = 0.5f;

    const float Height = 2;

    readonly Standing home;
    readonly DamageStage[] stages;
    bool isSpoilt;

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
            BaseInfo = new VehicleBaseInfo { VehicleBaseId = kind.id, LicenseId = PlateOf(home.Number > 0 ? home.Number : (int)(entity % int.MaxValue)) },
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

    /// Null without one, and for a trailer.
    internal Citizen? Driver => Seats.Length > 0 ? Seats[0].Rider : null;

    /// Metres that it can have moved.
    internal Budget Way { get; }

    internal Vector3 Turn { get; private set; }

    internal Quaternion Rotation => Quaternion.CreateFromYawPitchRoll(Turn.Y * MathF.PI / 180, 0, 0);

    /// Metres a second.
    internal Vector3 Speed { get; private set; }

    /// His client moves it until it stands, also when he has got out.
    internal Citizen? LastDriver { get; private set; }

    internal bool IsRidden { get; private set; }

    /// Whose game moves it for somebody of the city who drives it; null while nobody of them does.
    internal Citizen? Host { get; set; }

    internal Standing Home => home;

    /// False for one that was taken out of the traffic.
    internal bool HasKerb => home.Number > 0;

    internal bool IsAway { get; private set; }

    /// When its last rider got off, and when it died, in seconds of the server's clock.
    internal double LeftAt { get; set; }

    internal double DiedAt { get; set; }

    internal Pace Pace { get; } = new();

    /// While nobody drives it.
    internal Rolling? Rolling { get; set; }

    internal override Vitals Vitals { get; } = new(most: 1000);

    internal bool IsDead => Vitals.IsDead;

    /// In the last stage of damage it burns until it blows up; there is time to get out.
    internal bool IsBurning => !IsDead && stages.Length > 0 && State.DestructibleInfo!.DamageStageId == stages[^1].id;

    /// Whoever set it alight, as the entity of a Harm.
    internal ulong LitBy { get; private set; }

    /// All that others hear of it when they first see it.
    internal VehicleDataUpdate State { get; }

    /// What has changed since the last frame.
    internal VehicleDataUpdate News { get; } = new();

    bool HasNews { get; set; }

    /// Thousands are asked in each frame, so the answer lies ready.
    internal override bool IsStirring => HasNews || IsRidden || IsAway || isSpoilt;

    /// At its kerb it is drawn with the street until one comes near; who rides is seen as far as people are. And who sees an empty
    /// kerb must know that it is empty.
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

    /// Somebody, or as below.
    internal bool Touches(Vector3 place, float slack)
    {
        var way = place - Place;
        return MathF.Abs(way.Y) < Height + slack && MathF.Abs(Vector3.Dot(way, Right)) < Limits.HalfWidth + slack
            && MathF.Abs(Vector3.Dot(way, Ahead)) < Limits.HalfLength + slack;
    }

    /// Give or take so many metres.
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

    /// Where one stands who gets out on that side, and who comes after him. From the middle it is the side of the kerb.
    internal IEnumerable<Vector3> Beside(Vector3 place)
    {
        var door = Place + Right * (Vector3.Dot(place - Place, Right) < 0 ? -1 : 1) * (Limits.HalfWidth + 0.6f);
        for (var i = 0; i < Seats.Length; i++)
            yield return door - Ahead * (i * Scene.Apart);
    }

    /// Where one stands who gets out of this seat.
    internal Vector3 DoorOf(int seat) => Place + Right * ((seat % 2 == 0 ? -1 : 1) * (Limits.HalfWidth + 0.7f)) - Ahead * (seat / 2 * Scene.Apart);

    /// Changes its state. All who see it hear of it with the next frame. What is set is copied.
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

    /// How a two-wheeler lies. Told with its next move.
    internal void Lean(Protocol.Vector3 angles, Protocol.Vector3 attitude) =>
        (State.VehicleStatus!.LeanAngle, State.VehicleStatus.Rotator) = (angles, attitude);

    /// Those who sit in it go with it.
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

    /// Each seat has its own button.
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

    /// The worst stage of damage counts that its health has reached. Water puts out what burns.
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

    /// Parts only become weaker.
    internal void Weaken(int part, int strength, int most)
    {
        var parts = State.VehicleStatus!.PartList;
        var known = parts.Find(known => known.CfgId == part);
        if (strength < 0 || strength >= (known?.NowHp ?? most))
            return;
        if (known == null)
            parts.Add(known = new VehiclePartProto { CfgId = part });
        known.NowHp = strength;
        TellStatus();
    }

    /// All parts are told as strong as they can be: who sees it puts them back.
    internal void Mend(Dictionary<int, VehiclePart> parts)
    {
        var status = State.VehicleStatus!;
        foreach (var part in status.PartList)
            part.NowHp = parts[part.CfgId].maxHp;
        foreach (var door in status.DoorList)
            door.Status = VehicleDoorStatus.Close;
        Vitals.Heal();
        TellStatus();
    }

    /// Back at its kerb, as if nobody had ever driven it. Nobody may see it now.
    internal void Return()
    {
        var status = State.VehicleStatus!;
        status.PartList.Clear();
        foreach (var door in status.DoorList)
            door.Status = VehicleDoorStatus.Close;
        Vitals.Heal();
        Move(home.Place, new Vector3(0, home.Turn, 0), default, 0);
        ForgetNews();
    }

    /// Somewhere below the ground, until it can return: so all who see its kerb know that it is empty.
    internal void Hide() => Move(home.Place with { Y = -500 }, default, default, 0);

    /// Nobody gets in.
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

    /// The status goes whole: what is missing in its lists counts as gone.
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

    /// Whoever stands here each day has the same one; a car without a place of its own goes by its number.
    internal static string PlateOf(int number)
    {
        const string signs = "0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ";
        return new string(new Random(number).GetItems<char>(signs, 6));
    }
}
