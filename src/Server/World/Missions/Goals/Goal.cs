using Veyra.Server.Authored;

namespace Veyra.Server.World;

/// Tells whether one condition holds. Places and seats are looked at, of all else it hears.
abstract class Goal
{
    internal virtual bool Holds => Count >= Most;

    /// What the variable "count" shows.
    internal virtual int Count => Holds ? 1 : 0;

    internal virtual int Most => 1;

    /// Milliseconds until it ends by itself; null for what doesn't.
    internal virtual long? Left => null;

    internal virtual long? LeftOf(RunPlayer player) => Left;

    internal virtual IEnumerable<Mark> Marks => [];

    /// Where each plays for himself, this is his own.
    internal virtual int CountOf(RunPlayer player) => Count;

    internal virtual IEnumerable<Mark> MarksOf(RunPlayer player) => Marks;

    /// What he reads instead of the stage's own words; null while these are right.
    internal virtual string? HintFor(RunPlayer player) => null;

    /// <summary>What was reached of it stays when a player who is alone dies.</summary>
    internal virtual bool OutlastsDeath => false;

    /// It can't be reached any more.
    internal virtual bool IsLost => false;

    /// Ten times a second, for what changes by itself.
    internal virtual void Look() { }

    internal virtual void Hear(in Deed deed) { }

    /// Where somebody was in his vehicle, and when: in milliseconds of the server's clock.
    internal virtual void Drive(RunPlayer player, long time, Vector3 place) { }

    internal static Goal Make(CompletionCondition condition, RunStage stage) => condition switch
    {
        TeamMemberEnterAreaCondition enter => new PlayersInArea(enter, stage, stage.Who(enter.MemberIndex), enter.MemberIndex != UserID.AnyPlayer),
        AnyTeamMemberEnterAreaCondition enter => new PlayersInArea(enter, stage, stage.Players, mustAll: false),
        SpecificUnitEnterAreaCondition enter => new UnitInArea(enter, stage.Run),
        LeaveAreaCondition leave => new OutOfArea(stage, leave.AreaGUID),
        EnterVehicleCondition => new InVehicle(stage, ""),
        AllTeamMemberEnterSpecificVehicleCondition enter => new InVehicle(stage, enter.SceneUnitGUID),
        CountdownCondition countdown => new Countdown(stage.Run, countdown.TimeMilliseconds),
        ObtainItemCondition obtain => new DeedsDone(stage.Run, DeedKind.Taken, obtain.SceneUnitGUID, obtain.Quantity),
        InteractCondition touch => new DeedsDone(stage.Run, DeedKind.Touched, touch.SceneUnitGUID, 1),
        KillSpecificTargetCondition kill => new DeedsDone(stage.Run, DeedKind.Killed, kill.Targets, kill.Targets.Length),
        KillSpecificTypeCondition kill => new DeedsDone(stage.Run, DeedKind.Killed, kill.UnitGUID, kill.Quantity),
        UnitGroupDeathCondition kill => new DeedsDone(stage.Run, DeedKind.Killed, kill.SceneUnitGroupGUID, kill.Quantity),
        ExceedNumberOfDeaths deaths => new TooManyDeaths(stage.Run, deaths.Quantity),
        CompleteSpecificMissionCondition other => new MissionDone(stage, other.MissionId),
        CutSceneEndCondition film => new FilmEnded(stage, film.CutSceneID),
        DeliverGoods goods => new Delivery(goods, stage),
        PassGates track => new Race(track, stage),
        _ => throw new NotSupportedException($"{condition.GetType().Name} is no goal."),
    };
}
