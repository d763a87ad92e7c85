using static Veyra.Config.ConfigEnum;
using Core.Ways;
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>
/// A person or animal that the server moves, and the state that clients see. On the daily round, clients compute the position themselves,
/// so nothing is sent. Mind decides what it does.
/// </summary>
sealed class Npc : SceneEntity
{
    /// <summary>Distance in metres from home within which a returning person takes exactly the usual place and direction again.</summary>
    const float AtHome = 1.5f;

    /// <summary>Walking speed on the daily round, in metres a second.</summary>
    internal const float Pace = 1.3f;

    /// <summary>Value of the column tag in the table Npc for dogs.</summary>
    internal const int Dog = 3;

    /// <summary>Value of the column tag in the table Npc for birds.</summary>
    internal const int Bird = 4;

    /// <summary>Walking speed in metres a second when the server moves the person.</summary>
    const float Walking = 1.5f;

    /// <summary>Running speed in metres a second.</summary>
    const float Running = 4.2f;

    /// <summary>Distance in metres within which a person appears for clients.</summary>
    const float Sight = 150;

    /// <summary>Distance in metres beyond which the person disappears for clients again.</summary>
    const float LastSight = 165;

    readonly Config.Npc kind;
    readonly InitNpc row;
    readonly PedWpLane? lane;

    /// <summary>Path on which the server moves the person.</summary>
    Vector3[] way = [];

    /// <summary>Index of the next corner of the path; null while standing.</summary>
    int? corner;

    /// <summary>Current speed in metres a second.</summary>
    float pace;
    bool hasNews;

    /// <summary>True if a gesture or line must be cleared after the next frame.</summary>
    bool isGesturing;

    /// <summary>Copies of this person at other places, which features create for certain players only.</summary>
    List<Npc>? doubles;

    internal Npc(ulong entity, Config.Npc kind, InitNpc home, PedWpLane? lane,
        Dictionary<int, Config.AvatarPart> parts, long now) : base(entity)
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
                MonsterType = kind.tag switch { 2 => 46, Dog => 48, Bird => 47, _ => 45 },
                UnitType = kind.id, MonsterCfgId = kind.monsterConfig,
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

    /// <summary>Row of the table InitNpc with the person's home. Its id is 0 for a person without a home.</summary>
    internal InitNpc Row => row;

    /// <summary>Seat in a vehicle, which then determines the position. Null on foot.</summary>
    internal Seat? Seat { get; private set; }

    internal bool HasDied => State.Status!.IsDead;

    /// <summary>True if the police already knows of an attack on this person.</summary>
    internal bool IsAvenged { get; set; }

    internal Temper Temper => (Temper)kind.behaviorType;

    /// <summary>Direction in degrees that the person faces.</summary>
    internal float Turn { get; private set; }

    internal NpcDataUpdate State { get; }

    /// <summary>Changes since the last frame.</summary>
    internal NpcDataUpdate News { get; } = new();

    internal override bool IsStirring => hasNews;

    internal NpcSyncState Control => State.MonsterInfo!.SyncState;

    internal Mind? Mind { get; set; }

    /// <summary>Recent positions: clients see the person with a delay.</summary>
    internal Trail Trail { get; } = new();

    internal bool IsGoing => corner != null;

    /// <summary>End of the current path, or the current place.</summary>
    internal Vector3 Goal => IsGoing ? way[^1] : Place;

    /// <summary>The home place, or the nearest point of the daily round.</summary>
    internal Vector3 Home => lane == null ? row.position : lane.Points.MinBy(point => Vector3.DistanceSquared(point, Place));

    /// <summary>Hides this person from everybody who sees <paramref name="self"/>, the same person in another place.</summary>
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
        // Clears gestures and lines that were shown once, so that they aren't sent again with the next change.
        if (!isGesturing)
            return;
        isGesturing = false;
        var state = State.AnimStateInfo!;
        state.AudioId = state.MoodBubbleType = 0;
        if (!state.IsAnimLoop)
            state.AnimId = 0;
        TellBody();
    }

    /// <summary>Changes the state, and sends the change to all clients that see the person. The new values are copied.</summary>
    internal void Tell(Action<NpcDataUpdate> change)
    {
        change(State);
        change(News);
        hasNews = true;
    }

    /// <summary>
    /// Changes the part of the state that tells clients how the person acts, and sends all of that part, since clients treat missing fields
    /// as empty.
    /// </summary>
    internal void TellOrders(Action<MonsterData> change)
    {
        change(State.MonsterInfo!);
        Tell(update => update.MonsterInfo = State.MonsterInfo);
    }

    /// <summary>Returns the person to the daily habits: to the round from here on, or to standing still.</summary>
    internal void Live(long now)
    {
        var command = new NpcWeakStateCommand { CommandType = WeakStateCommand.Stop, PatrolStartPos = new() };
        if (lane != null)
        {
            var entry = Enumerable.Range(0, lane.Points.Count).MinBy(point => Vector3.DistanceSquared(lane.Points[point], Place));
            // Don't go back to a point that was just passed.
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

    /// <summary>Updates the place and direction on the daily round.</summary>
    internal void Follow(long now)
    {
        if (lane == null || Control != NpcSyncState.WeakControl || State.MonsterInfo!.WeakStateCmd is not { } round)
            return;
        var (_, _, to, place) = lane.GetCurrentPosition(Scene.Of(round.PatrolStartPos!), round.PatrolEnterPointId, round.PatrolClockwise,
            round.PatrolSpeed, round.PatrolStartTime, now);
        Stand(place, to < 0 ? Turn : TurnTo(lane.Points[to] - place));
    }

    /// <summary>True while the person sits on the usual seat.</summary>
    internal bool IsOnSeat => Seat == null && Kind.trafficGnerateType == NpcGenerateType.SitNpc
        && Vector3.Distance(Place, row.position) < 0.3f;

    /// <summary>Stops the person, who from now on is moved by the server.</summary>
    internal void TakeOver()
    {
        corner = null;
        // Stand in front of the bench, not inside it.
        if (IsOnSeat)
            Stand(Place + Vector3.Transform(Vector3.UnitZ, Angles.ToRotation(new Vector3(0, row.rotation.Y, 0))) * 0.5f, Turn);
        if (Control != NpcSyncState.Override)
            TellOrders(static orders => (orders.SyncState, orders.NavigateProto!.ServerNav) = (NpcSyncState.Override, true));
        TellPlace();
        TellPace(0);
    }

    /// <summary>Walks or runs to a place. Returns false if no path leads there; the person then goes as near as possible.</summary>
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

    /// <summary>Tells whether a place is at most this angle beside the direction that the person faces.</summary>
    internal bool IsAhead(Vector3 place, float degrees) =>
        place == Place || MathF.Abs(Core.Angles.Difference(Turn, TurnTo(place - Place))) < degrees;

    /// <summary>Moves the person to a place at once.</summary>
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

    /// <summary>Moves the person along the path. Called in each frame.</summary>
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

    /// <summary>Plays an animation, by its row in the table MonsterAnimation.</summary>
    internal void Gesture(int number, bool loops = false)
    {
        var state = State.AnimStateInfo!;
        if (state.AnimId == number && state.IsAnimLoop && loops)
            return;
        (state.AnimId, state.IsAnimLoop) = (number, loops);
        TellBody();
        isGesturing = !loops;
    }

    /// <summary>Lets the person say something, with a picture over the head.</summary>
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

    /// <summary>Puts an item into the person's hand; 0 empties it.</summary>
    internal void Hold(int item, bool isUsed = false) => Tell(update => update.EquipProto = new EquipmentCompProto
    {
        ActiveWeaponCellIndex = -1, ActiveThrowItemCellIndex = -1, ActiveHandheldCellIndex = item == 0 ? -1 : 0,
        HandholdList =
        {
            new HandholdCellProto
                { ItemInfo = item == 0 ? null : new NormalItemProto { PropId = item, Quantity = 1 }, Anim = isUsed ? 1 : 0 },
        },
    });

    /// <summary>Puts a weapon into the person's hand, in place of everything else.</summary>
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

    /// <summary>
    /// Aims at an enemy, or lowers the gun if there is none. <paramref name="at"/> is the point that the shot hits, which may be beside the
    /// enemy. If <paramref name="isBlind"/> is true, the gun is only held out of the cover.
    /// </summary>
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

    /// <summary>Puts the person on a seat, whose vehicle then determines the position. Call Seat.Take instead, which calls this.</summary>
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

    /// <summary>Sets whether maps show the person as an enemy.</summary>
    internal void ShowFight(bool isFighting)
    {
        var flags = Vitals.Info.GameplayFlagList;
        if (flags.Count > 0 == isFighting)
            return;
        flags.Clear();
        if (isFighting)
            flags.Add(new GameplayFlagProto { Flag = ConfigConst.GameplayFlag.GAS_STATE_FIGHT_COMBAT, Stack = 1 });
        Tell(update => update.GasInfo = Vitals.Info);
    }

    /// <summary>
    /// Lets the person die on the spot. <paramref name="movement"/> is a row of MonsterAnimation, or 0 for the usual fall.
    /// </summary>
    internal void Die(int movement = 0)
    {
        ShowFight(false);
        Seat?.Free();
        // On the daily round clients move the person, and would go on with the body.
        TakeOver();
        Aim(null);
        // A repeated movement is kept in the state, so that clients who come later see the same body.
        Gesture(movement, loops: movement != 0);
        Take(NpcState.Death);
        Tell(static update => update.Status = new BaseStatus { IsDead = true });
    }

    /// <summary>Item in the person's hand; 0 for none.</summary>
    internal int Held => State.EquipProto?.HandholdList[0].ItemInfo?.PropId ?? 0;

    /// <summary>Lets clients show the person's fright for a moment.</summary>
    internal void Startle(Vector3 place)
    {
        corner = null;
        pace = 0;
        Stand(place, Turn);
        TellPlace();
        TellOrders(static orders => orders.SyncState = NpcSyncState.FastReflex);
    }

    /// <summary>Moves the person home at once. Call it only while no player is near.</summary>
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

    /// <summary>Sets the speed. Clients read it as the position of a stick: half of the way means walking.</summary>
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
