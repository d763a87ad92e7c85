/*
 * Tests the rule by which a client decides who simulates a vehicle, as a pure function of the
 * previous state, the time in the remote state and the current situation. Each case is evaluated
 * twice: once as given, and once with the vehicle marked as unusable, which must give None
 * whatever else holds.
 */
using State = Veyra.World.Vehicles.VehicleNetMarkerState;

namespace GameTests;

/// <summary>
/// A driver decides first. Without one, a rolling vehicle stays with its last mover, while one at
/// rest goes to the nearest player. This client takes it at 349 m but not at 351 m, and not at 10 m
/// if another driver is 25 m away; with that driver at 40 m it does. After 8 s of remote rolling,
/// this client takes over at 10 m, but not at 60 m.
/// </summary>
public sealed class WhoMovesTests
{
    /// <summary>
    /// Stands for a distance to someone who doesn't exist, so that it loses against any real one.
    /// </summary>
    const float Nobody = float.MaxValue;

    /// <summary>
    /// Given are the last mover of the vehicle, its driver, whether it rolls, and the distances in metres to the player, to another player,
    /// and to another driver.
    /// </summary>
    [Theory]
    [InlineData(State.None, EntityType.Player, false, 1, 5, 5, State.Player)]
    [InlineData(State.None, EntityType.Ped, false, 1, 1, 1, State.Ped)]
    [InlineData(State.None, EntityType.Npc, false, 1, 5, 5, State.RemoteNpc)]
    [InlineData(State.Player, null, true, 20, 5, 5, State.Player, "The driver has jumped out of the moving vehicle.")]
    [InlineData(State.Player, null, false, 20, 5, Nobody, State.RemoteNoDriver)]
    [InlineData(State.Player, EntityType.Ped, true, 20, 1, 1, State.Ped)]
    [InlineData(State.Ped, null, true, 1, 20, 20, State.Ped)]
    [InlineData(State.Ped, null, false, 1, 20, 40, State.LocalNoDriver)]
    [InlineData(State.None, null, false, 349, Nobody, Nobody, State.LocalNoDriver)]
    [InlineData(State.None, null, false, 351, Nobody, Nobody, State.RemoteNoDriver)]
    [InlineData(State.None, null, false, 10, 12, 25, State.RemoteNoDriver, "A driver nearby may hit the vehicle.")]
    [InlineData(State.LocalNoDriver, null, true, 30, 10, Nobody, State.LocalNoDriver)]
    [InlineData(State.RemoteNoDriver, null, true, 10, 30, Nobody, State.RemoteNoDriver)]
    [InlineData(State.RemoteNoDriver, null, true, 10, 30, Nobody, State.LocalNoDriver, "The vehicle has been rolling for 8 s.", 8)]
    [InlineData(State.RemoteNoDriver, null, true, 60, 70, Nobody, State.RemoteNoDriver, "", 8)]
    public void The_right_client_moves_a_vehicle(State before, EntityType? driver, bool isMoving,
        float own, float other, float otherDriver, State expected,
        string why = "", float remoteTime = 0)
    {
        var now = new VehicleNetMarkFSM.Situation
        {
            Driver = driver, IsMoving = isMoving, Own = own, NearestOther = other, NearestDriver = otherDriver, IsUsable = true,
        };
        Assert.True(expected == VehicleNetMarkFSM.Next(before, remoteTime, now), why);
        Assert.Equal(State.None, VehicleNetMarkFSM.Next(before, remoteTime, now with { IsUsable = false }));
    }
}
