using Veyra.Server.Authored;

namespace Veyra.Server.World;

/// <summary>
/// Tells whether a condition of a mission holds. Goals check positions and seats themselves, and are told of everything else.
/// </summary>
abstract class Goal
{
    internal virtual bool Holds => Count >= Most;

    /// <summary>Progress so far, which the variable "count" shows.</summary>
    internal virtual int Count => Holds ? 1 : 0;

    internal virtual int Most => 1;

    /// <summary>Milliseconds until the time is over; null if the goal has no clock.</summary>
    internal virtual long? Left => null;

    internal virtual long? LeftOf(RunPlayer player) => Left;

    internal virtual IEnumerable<Mark> Marks => [];

    /// <summary>Progress of a single player, if each plays for himself.</summary>
    internal virtual int CountOf(RunPlayer player) => Count;

    internal virtual IEnumerable<Mark> MarksOf(RunPlayer player) => Marks;

    /// <summary>Text for the player instead of the stage's own goal; null to keep that one.</summary>
    internal virtual string? HintFor(RunPlayer player) => null;

    /// <summary>True if the progress remains when a single player dies.</summary>
    internal virtual bool OutlastsDeath => false;

    /// <summary>True if the goal can no longer be reached.</summary>
    internal virtual bool IsLost => false;

    /// <summary>Called ten times a second.</summary>
    internal virtual void Look() { }

    internal virtual void Hear(in Deed deed) { }

    /// <summary>Called with the exact position of a driver, and its time in milliseconds on the server's clock.</summary>
    internal virtual void Drive(RunPlayer player, long time, Vector3 place) { }

    internal static Goal Make(CompletionCondition condition, RunStage stage) => condition switch
    {
        TeamMemberEnterAreaCondition enter =>
            new PlayersInArea(enter, stage, stage.Who(enter.MemberIndex), enter.MemberIndex != UserID.AnyPlayer),
        AnyTeamMemberEnterAreaCondition enter => new PlayersInArea(enter, stage, stage.Players, mustAll: false),
        SpecificUnitEnterAreaCondition enter => new UnitInArea(enter, stage.Run),
        LeaveAreaCondition leave => new OutOfArea(stage, leave.AreaGUID),
        EnterVehicleCondition => new InVehicle(stage, ""),
        AllTeamMemberEnterSpecificVehicleCondition enter => new InVehicle(stage, enter.SceneUnitGUID, enter.MinimapShowTarget),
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
        _ => throw new NotSupportedException($"The condition {condition.GetType().Name} has no goal."),
    };
}
