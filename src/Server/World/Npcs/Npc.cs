using static Veyra.Config.ConfigEnum;
using Core.Ways;
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Server.World;

/// Somebody whom the server moves, and what others hear of him. On his round everybody works out alike where he is, so nothing has to be
/// told. What goes on in his head is a Mind.
sealed class Npc : SceneEntity
{
    /// Metres from which he takes his place again, and looks where he always looks.
    const float AtHome = 1.5f;

    /// Metres a second of who walks his round.
    internal const float Pace = 1.3f;

    /// Tags of who is none of the people.
    internal const int Dog = 3, Bird = 4;

    /// And of those whom the server moves.
    const float Walking = 1.5f, Running = 4.2f;

    /// Metres from which he is seen, and from which he isn't any more.
    const float Sight = 150, LastSight = 165;

    readonly Config.Npc kind;
    readonly InitNpc row;
    readonly PedWpLane? lane;
    Vector3[] way = [];
    int? corner;
    float pace;
    bool hasNews, isGesturing;
    List<Npc>? doubles;

    internal Npc(ulong entity, Config.Npc kind, InitNpc home, PedWpLane? lane, Dictionary<int, Config.AvatarPart> parts, long now) : base(entity)
    {
        (this.kind, this.lane) = (kind, kind.trafficGnerateType == NpcGenerateType.MoveNpc ? lane : null);
        row = home;
        Vitals = new(Math.Max(kind.baseHealth, 1));
        State = new NpcDataUpdate
        {
            EntityId = entity,
            Transform = new TransformSnapShot { Position = new(), Rotate = new() },
            BaseInfo = new HumanBaseInfo { Id = entity, Name = kind.name, Gender = (uint)kind.tag },
            Status = new BaseStatus(),
            PersonStatus = new PersonStatusInfo(),
            GasInfo = Vitals.Info,
            AnimStateInfo = new ServerAnimState { MonsterState = NpcState.Stand, InputXy = new() },
            MonsterInfo = new MonsterData
            {
                MonsterType = kind.tag switch { 2 => 46, Dog => 48, Bird => 47, _ => 45 }, UnitType = kind.id, MonsterCfgId = kind.monsterConfig,
                MonsterAppearance = kind.monsterAppearance.FirstOrDefault(), NavigateProto = new NavigateProto(),
                NavAgentVelocity = new(),
            },
        };
        foreach (var item in kind.suitList)
            if (parts.TryGetValue(item, out var part))
                State.BaseInfo.PartList.Add(new Protocol.AvatarPart { PartId = (int)part.partType, ItemId = item });
        foreach (var liked in kind.weaponList)
            State.MonsterInfo.InterestHandholdList.Add(liked);
        Stand(home.position, home.rotation.Y);
        Live(now);
        ForgetNews();
        Vitals.Changed += _ => Tell(update => update.GasInfo = Vitals.Info);
    }

    internal override Vitals Vitals { get; }

    internal Config.Npc Kind => kind;

    /// Where he lives; without a number he has no home.
    internal InitNpc Row => row;

    /// While he sits in a vehicle, it says where he is.
    internal Seat? Seat { get; private set; }

    internal bool HasDied => State.Status!.IsDead;

    /// The police has heard of what was done to him.
    internal bool IsAvenged { get; set; }

    internal Temper Temper => (Temper)kind.behaviorType;

    /// Degrees.
    internal float Turn { get; private set; }

    internal NpcDataUpdate State { get; }

    /// What has changed since the last frame.
    internal NpcDataUpdate News { get; } = new();

    internal override bool IsStirring => hasNews;

    internal NpcSyncState Control => State.MonsterInfo!.SyncState;

    internal Mind? Mind { get; set; }

    /// Where he was a moment ago: others see him late.
    internal Trail Trail { get; } = new();

    internal bool IsGoing => corner != null;

    /// Where he will be.
    internal Vector3 Goal => IsGoing ? way[^1] : Place;

    /// Where he belongs: his place, or the nearest one on his round.
    internal Vector3 Home => lane == null ? row.position : lane.Points.MinBy(point => Vector3.DistanceSquared(point, Place));

    /// Nobody meets him in two places: whoever sees this one, whom somebody else has put up, doesn't see him at home.
    internal void HideFrom(Npc self)
    {
        doubles ??= [];
        doubles.RemoveAll(static other => other.IsGone);
        doubles.Add(self);
    }

    internal override bool IsFor(Citizen citizen)
    {
        if (doubles != null)
            foreach (var other in doubles)
                if (!other.IsGone && other.IsFor(citizen))
                    return false;
        return base.IsFor(citizen);
    }

    internal override bool IsSeenFrom(Vector3 eye, bool isKnown)
    {
        var reach = isKnown ? LastSight : Sight;
        return Vector3.DistanceSquared(eye, Place) <= reach * reach;
    }

    internal override void Write(FrameDataUpdate frame, bool isWhole)
    {
        if (isWhole || hasNews)
            frame.Npcs.ApplyOneData(isWhole ? State : News);
    }

    internal override void ForgetNews()
    {
        hasNews = false;
        News.Clear();
        News.EntityId = Entity;
        // What he has said and shown once doesn't come again with what is told of him next.
        if (!isGesturing)
            return;
        isGesturing = false;
        var state = State.AnimStateInfo!;
        state.AudioId = state.MoodBubbleType = 0;
        if (!state.IsAnimLoop)
            state.AnimId = 0;
        TellBody();
    }

    /// Changes his state. All who see him hear of it with the next frame. What is set is copied.
    internal void Tell(Action<NpcDataUpdate> change)
    {
        change(State);
        change(News);
        hasNews = true;
    }

    /// Of his body and his orders all is told at once: what is missing there counts as nothing.
    internal void TellOrders(Action<MonsterData> change)
    {
        change(State.MonsterInfo!);
        Tell(update => update.MonsterInfo = State.MonsterInfo);
    }

    /// He does from now on what he does each day: from where he is he goes on with his round, or stands.
    internal void Live(long now)
    {
        var command = new NpcWeakStateCommand { CommandType = WeakStateCommand.Stop, PatrolStartPos = new() };
        if (lane != null)
        {
            var entry = Enumerable.Range(0, lane.Points.Count).MinBy(point => Vector3.DistanceSquared(lane.Points[point], Place));
            // Not back to a point that he has just passed.
            var next = lane.NextPointId(entry, true);
            if (Vector3.Dot(lane.Points[next] - lane.Points[entry], Place - lane.Points[entry]) > 0)
                entry = next;
            (command.CommandType, command.PatrolLaneId, command.PatrolEnterPointId) = (WeakStateCommand.Patrol, lane.ID, entry);
            (command.PatrolClockwise, command.PatrolSpeed, command.PatrolStartTime) = (true, Pace, now);
            Scene.Set(command.PatrolStartPos, Place);
        }
        else if (Vector3.Distance(Place, row.position) < AtHome)
        {
            Stand(row.position, row.rotation.Y);
            TellPlace();
        }
        TellOrders(orders => (orders.SyncState, orders.WeakStateCmd) = (NpcSyncState.WeakControl, command));
    }

    /// Where his round has brought him by now.
    internal void Follow(long now)
    {
        if (lane == null || Control != NpcSyncState.WeakControl || State.MonsterInfo!.WeakStateCmd is not { } round)
            return;
        var (_, _, to, place) = lane.GetCurrentPosition(Scene.Of(round.PatrolStartPos!), round.PatrolEnterPointId, round.PatrolClockwise,
            round.PatrolSpeed, round.PatrolStartTime, now);
        Stand(place, to < 0 ? Turn : TurnTo(lane.Points[to] - place));
    }

    /// Where he sits all day.
    internal bool IsOnSeat => Seat == null && Kind.trafficGnerateType == NpcGenerateType.SitNpc && Vector3.Distance(Place, row.position) < 0.3f;

    /// The server moves him from now on. He stands where he is, and hasn't gone anywhere yet.
    internal void TakeOver()
    {
        corner = null;
        // Nobody stands up in the middle of his bench.
        if (IsOnSeat)
            Stand(Place + Vector3.Transform(Vector3.UnitZ, Angles.ToRotation(new Vector3(0, row.rotation.Y, 0))) * 0.5f, Turn);
        if (Control != NpcSyncState.Override)
            TellOrders(static orders => (orders.SyncState, orders.NavigateProto!.ServerNav) = (NpcSyncState.Override, true));
        TellPlace();
        TellPace(0);
    }

    /// False when no way leads there; then he goes as near as he can.
    internal bool Go(Vector3 to, bool runs)
    {
        if (Control != NpcSyncState.Override)
            TakeOver();
        var isComplete = Scene!.Terrain.TryFind(Place, to, out way);
        way = Detour.Round(Scene, way);
        corner = way.Length > 1 ? 1 : null;
        TellPace(corner == null ? 0 : runs ? Running : Walking);
        return isComplete;
    }

    /// Without the way there.
    internal void PutAt(Vector3 place)
    {
        Halt();
        Stand(place, Turn);
        TellPlace();
    }

    internal void Halt()
    {
        corner = null;
        TellPace(0);
    }

    internal void Face(Vector3 place)
    {
        if (place == Place)
            return;
        Stand(Place, TurnTo(place - Place));
        TellPlace();
    }

    /// In each frame.
    internal void Step(float seconds)
    {
        for (var left = pace * seconds; corner is { } next && left > 0;)
        {
            var gap = way[next] - Place;
            var length = (gap with { Y = 0 }).Length();
            if (length > left)
            {
                Stand(Place + gap * (left / length), TurnTo(gap));
                break;
            }
            Stand(way[next], length > 0.01f ? TurnTo(gap) : Turn);
            left -= length;
            if (next + 1 < way.Length)
                corner = next + 1;
            else
                Halt();
        }
        if (pace > 0)
            TellPlace();
    }

    /// By the numbers of the table MonsterAnimation. The same one can follow on itself.
    internal void Gesture(int number, bool loops = false)
    {
        var state = State.AnimStateInfo!;
        if (state.AnimId == number && state.IsAnimLoop && loops)
            return;
        (state.AnimId, state.IsAnimLoop) = (number, loops);
        TellBody();
        isGesturing = !loops;
    }

    /// What he talks about, and the picture over his head.
    internal void Say(Scenario about, int mood = 0)
    {
        var state = State.AnimStateInfo!;
        (state.AudioId, state.MoodBubbleType, state.MoodBubbleDuration) = ((int)about, mood, 3);
        TellBody();
        isGesturing = true;
    }

    internal void Take(NpcState posture, EnterShelterParam? cover = null)
    {
        (State.AnimStateInfo!.MonsterState, State.AnimStateInfo.EnterShelterParam) = (posture, cover);
        TellBody();
    }

    /// 0 for empty hands.
    internal void Hold(int item, bool isUsed = false) => Tell(update => update.EquipProto = new EquipmentCompProto
    {
        ActiveWeaponCellIndex = -1, ActiveThrowItemCellIndex = -1, ActiveHandheldCellIndex = item == 0 ? -1 : 0,
        HandholdList =
        {
            new HandholdCellProto { ItemInfo = item == 0 ? null : new NormalItemProto { PropId = item, Quantity = 1 }, Anim = isUsed ? 1 : 0 },
        },
    });

    /// In place of all else that he holds.
    internal void Arm(WeaponProto weapon)
    {
        Tell(update => update.EquipProto = new EquipmentCompProto
        {
            ActiveThrowItemCellIndex = -1, ActiveHandheldCellIndex = -1, WeaponList = { new WeaponCellInfo { Weapon = weapon } },
            HandholdList = { new HandholdCellProto() },
        });
        State.AnimStateInfo!.IsHoldingGun = true;
        TellBody();
    }

    /// With his gun, at somebody or just beside him; null lowers it. Blindly he only holds it out of his cover.
    internal void Aim(Foe? foe, Vector3? at = null, bool isBlind = false)
    {
        var entity = foe?.Entity ?? 0;
        var state = State.AnimStateInfo!;
        (state.IsAim, state.IsFire) = (foe != null && !isBlind, foe != null && isBlind);
        (state.FireTargetEntity, state.FireTargetPos) = (entity, Scene.Of(at ?? default));
        TellBody();
        if (State.MonsterInfo!.TargetEntity != entity)
            TellOrders(orders => orders.TargetEntity = entity);
    }

    /// The vehicle says where he is from now on. Ask his seat for it.
    internal void Sit(Seat seat)
    {
        Halt();
        Seat = seat;
        Ride(seat.Vehicle.Place, seat.Vehicle.Turn.Y);
        Tell(update => update.PersonStatus = new PersonStatusInfo
            { IsDriving = true, DriveVehicleId = seat.Vehicle.Entity, VehicleSeatIndex = (uint)seat.Index });
        Take(NpcState.Drive);
    }

    internal void Ride(Vector3 place, float turn) => Stand(place, turn);

    internal void GetOut(Seat seat)
    {
        Seat = null;
        var door = seat.Vehicle.DoorOf(seat.Index);
        Stand(Scene?.Terrain.TryNearest(door, out var ground) == true ? ground : door, Turn);
        TellPlace();
        Tell(static update => update.PersonStatus = new PersonStatusInfo());
        Take(NpcState.Stand);
    }

    /// For good: he lies where he fell.
    internal void Die()
    {
        Seat?.Free();
        Halt();
        Aim(null);
        Take(NpcState.Death);
        Tell(static update => update.Status = new BaseStatus { IsDead = true });
    }

    /// What is in his hand; 0 for nothing.
    internal int Held => State.EquipProto?.HandholdList[0].ItemInfo?.PropId ?? 0;

    /// Frightened or bumped into, he does for a moment what the client shows of it.
    internal void Startle(Vector3 place)
    {
        corner = null;
        pace = 0;
        Stand(place, Turn);
        TellPlace();
        TellOrders(static orders => orders.SyncState = NpcSyncState.FastReflex);
    }

    /// Nobody sees him: he is at home again.
    internal void PutHome(long now)
    {
        corner = null;
        pace = 0;
        Stand(row.position, row.rotation.Y);
        TellPlace();
        Live(now);
    }

    static float TurnTo(Vector3 way) => MathF.Atan2(way.X, way.Z) * 180 / MathF.PI;

    void TellPlace() => Tell(update => update.Transform = State.Transform);

    void TellBody() => Tell(update => update.AnimStateInfo = State.AnimStateInfo);

    /// Others hear it as what one would do with a stick: half of it walks.
    void TellPace(float metresPerSecond)
    {
        if (pace == metresPerSecond)
            return;
        pace = metresPerSecond;
        var forward = Vector3.Transform(Vector3.UnitZ, Angles.ToRotation(new Vector3(0, Turn, 0)));
        TellOrders(orders => Scene.Set(orders.NavAgentVelocity!, forward * pace));
        State.AnimStateInfo!.InputXy!.Y = pace switch { 0 => 0, < Running => 0.5f, _ => 1 };
        TellBody();
    }

    void Stand(Vector3 place, float turn)
    {
        (Place, Turn) = (place, turn);
        Scene.Set(State.Transform!.Position!, place);
        Scene.Set(State.Transform.Rotate!, new Vector3(0, turn, 0));
    }
}
