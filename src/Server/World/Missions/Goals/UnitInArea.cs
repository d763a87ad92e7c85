using Veyra.Server.Authored;

namespace Veyra.Server.World;

/// Somebody or something is where it should be. Until a player sits in a vehicle, that is what he has to find; somebody on foot is followed.
sealed class UnitInArea(SpecificUnitEnterAreaCondition condition, MissionRun run) : Goal
{
    internal override bool Holds => run.Units(condition.UnitGUID).Any(unit => run.IsIn(condition.AreaGUID, unit.Place));

    internal override bool IsLost => run.Units(condition.UnitGUID).All(static unit => unit.IsGone || unit.Vitals is { IsDead: true });

    internal override IEnumerable<Mark> Marks => run.Units(condition.UnitGUID).FirstOrDefault() switch
    {
        Vehicle { IsRidden: false } car => [new Mark(car.Place, car)],
        Npc person => [new Mark(person.Place, person, IsFollowed: true)],
        _ => [run.MarkOf(condition)],
    };
}
