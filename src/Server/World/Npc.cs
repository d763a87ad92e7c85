using static Veyra.Config.ConfigEnum;
using Core.Ways;
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Server.World;

/// Somebody whom the server moves, and what others hear of him. On his round everybody works out alike where he is, so nothing has to be
/// told. What goes on in his head is a Mind.
sealed class Npc : SceneEntity
{
    /// Metres a second of who walks his round.
    internal const float Pace = 1.3f;

    /// Metres from which he is seen, and from which he isn't any more.
    const float Sight = 150, LastSight = 165;

    readonly Config.Npc kind;
    readonly Vector3 home;
    readonly float homeTurn;
    readonly PedWpLane? lane;
    bool hasNews;

    internal Npc(ulong entity, Config.Npc kind, InitNpc home, PedWpLane? lane, Dictionary<int, Config.AvatarPart> parts, long now) : base(entity)
    {
        (this.kind, this.lane) = (kind, kind.trafficGnerateType == NpcGenerateType.MoveNpc ? lane : null);
        (this.home, homeTurn) = (home.position, home.rotation.Y);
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
                MonsterType = kind.tag == 2 ? 46 : 45, UnitType = kind.id, MonsterCfgId = kind.monsterConfig,
                MonsterAppearance = kind.monsterAppearance.FirstOrDefault(), NavigateProto = new NavigateProto(),
                NavAgentVelocity = new(),
            },
        };
        foreach (var item in kind.suitList)
            if (parts.TryGetValue(item, out var part))
                State.BaseInfo.PartList.Add(new Protocol.AvatarPart { PartId = (int)part.partType, ItemId = item });
        foreach (var liked in kind.weaponList)
            State.MonsterInfo.InterestHandholdList.Add(liked);
        Stand(this.home, homeTurn);
        Live(now);
        ForgetNews();
    }

    internal override Vitals Vitals { get; }

    internal Config.Npc Kind => kind;

    internal Temper Temper => (Temper)kind.behaviorType;

    /// Degrees.
    internal float Turn { get; private set; }

    internal NpcDataUpdate State { get; }

    /// What has changed since the last frame.
    internal NpcDataUpdate News { get; } = new();

    internal override bool IsStirring => hasNews;

    internal NpcSyncState Control => State.MonsterInfo!.SyncState;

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

    static float TurnTo(Vector3 way) => MathF.Atan2(way.X, way.Z) * 180 / MathF.PI;

    void Stand(Vector3 place, float turn)
    {
        (Place, Turn) = (place, turn);
        Scene.Set(State.Transform!.Position!, place);
        Scene.Set(State.Transform.Rotate!, new Vector3(0, turn, 0));
    }
}
