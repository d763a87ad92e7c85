namespace Veyra.Server.World;

/// <summary>Holds when all players sit in the named vehicle of the mission, or in any vehicle if none is named.</summary>
sealed class InVehicle(RunStage stage, string unit) : Goal
{
    internal override int Most => stage.Players.Count;

    internal override int Count => stage.Players.Count(player => player.Citizen?.Seat is { } seat
        && (unit == "" || stage.Run.Units(unit).Contains(seat.Vehicle)));

    internal override bool IsLost => unit != "" && stage.Run.Units(unit).All(static car => car.IsGone || car.Vitals is { IsDead: true });

    internal override IEnumerable<Mark> Marks => stage.Run.Units(unit).Select(static car => new Mark(car.Place, car));
}
