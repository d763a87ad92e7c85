using Veyra.Server.Authored;

namespace Veyra.Server.World;

/// <summary>
/// Holds when a unit of the mission is in an area. The mark shows a parked vehicle until a player drives it, a person who has to be
/// followed, or else the area.
/// </summary>
sealed class UnitInArea(SpecificUnitEnterAreaCondition condition, MissionRun run) : Goal
{
    internal override bool Holds => run.Units(condition.UnitGUID).Any(unit => run.IsIn(condition.AreaGUID, unit.Place));

    internal override bool IsLost => run.Units(condition.UnitGUID).All(static unit => unit.IsGone || unit.Vitals is { IsDead: true });

    internal override IEnumerable<Mark> Marks => [run.Units(condition.UnitGUID).FirstOrDefault() switch
    {
        Vehicle { IsRidden: false } car => new Mark(car.Place, car, IsOnMap: IsOnMap, IsInStreet: IsInStreet),
        Npc person => new Mark(person.Place, person, IsOnMap: IsOnMap, IsInStreet: IsInStreet, IsFollowed: true),
        _ => run.MarkOf(condition),
    }];

    bool IsOnMap => condition.MinimapShowTarget;

    bool IsInStreet => condition.WorldShowTarget;
}
