namespace Veyra.Server.World;

/// All sit in one that the mission has put up, or in any when none is named.
sealed class InVehicle(RunStage stage, string unit) : Goal
{
    internal override int Most => stage.Players.Count;

    internal override int Count => stage.Players.Count(player => player.Citizen?.Seat is { } seat
        && (unit == "" || stage.Run.Units(unit).Contains(seat.Vehicle)));

    internal override bool IsLost => unit != "" && stage.Run.Units(unit).All(static car => car.IsGone || car.Vitals is { IsDead: true });

    internal override IEnumerable<Mark> Marks => stage.Run.Units(unit).Select(static car => new Mark(car.Place, car));
}
