namespace Veyra.Server.World;

/// <summary>
/// Holds when all players sit in the named vehicle of the mission. If none is named, any vehicle counts, or any of the kinds that the
/// mission is made for.
/// </summary>
sealed class InVehicle(RunStage stage, string unit, bool isOnMap = true) : Goal
{
    internal override int Most => stage.Players.Count(stage.Run.Awaits);

    internal override int Count => stage.Players.Count(player => player.Citizen?.Seat is { } seat
        && (unit == "" ? IsRight(seat.Vehicle) : stage.Run.Units(unit).Contains(seat.Vehicle)));

    internal override bool IsLost => unit != "" && stage.Run.Units(unit).All(static car => car.IsGone || car.Vitals is { IsDead: true });

    internal override IEnumerable<Mark> Marks => stage.Run.Units(unit).Select(car => new Mark(car.Place, car, IsOnMap: isOnMap));

    bool IsRight(Vehicle vehicle) =>
        stage.Run.Mission.main.missionProperties.vehicleIDs.Length == 0 || stage.Run.Mission.Allows(vehicle);
}
