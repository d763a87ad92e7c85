namespace CitySim.Core;

/// What the game and the simulation say to each other.
public static class CityEvents
{
    /// A scene of entities shall come, or without a name all of them go. The listener hears 1 or more when it is done.
    public static readonly Event<string?, Action<float>> LoadScene = new("LoadScene");

    public static readonly Event<bool> TrafficActive = new("TrafficActive");

    /// The player goes where the city isn't, and all of it waits for him as it is; or he is back.
    public static readonly Event<bool> Resting = new("Resting");

    /// One of its cars has stopped beside the player, or no longer does.
    public static readonly Event PlayerCloseToCar = new("PlayerCloseToCar");
    public static readonly Event PlayerOutOfCar = new("PlayerOutOfCar");

    /// He wants that car. The listener tells which one it is: its row, place, angles and colours.
    public static readonly Event<TakenCar> PlayerEnterCar = new("PlayerEnterCar");

    /// The game has a vehicle in its place: the simulation takes its own away.
    public static readonly Event PlayerInCar = new("PlayerInCar");

    /// The player has got off.
    public static readonly Event PlayerLeaveCar = new("PlayerLeaveCar");

    /// Something in the streets is about to be knocked over: its tile lets go of it. Later it stands again.
    public static readonly Event<Props.Prop> PropBreaks = new("PropBreaks");
    public static readonly Event<Props.Prop> PropStands = new("PropStands");

    /// Somebody who isn't of the city sits down there, or gets up.
    public static readonly Event<Vector3, bool> SeatTaken = new("SeatTaken");

    /// The listener is told whether nobody of the city has that seat, or is on his way to it.
    public static readonly Event<Vector3, Action<bool>> SeatAsked = new("SeatAsked");

    /// A player is expected there: who of the city has that seat gets up.
    public static readonly Event<Vector3> SeatNeeded = new("SeatNeeded");

    /// Nobody gets by a vehicle that was left in the road, and nobody sees it: at that place it would be in nobody's way.
    public static readonly Event<CarMarker, LocalTransform> VehicleTowed = new("VehicleTowed");

    /// Somebody of the crowd has died: where, and the DamageDealerID of who did it.
    public static readonly Event<Vector3, int> PedestrianDied = new("PedestrianDied");

    /// And it was a vehicle.
    public static readonly Event<Vector3> PedestrianRunOver = new("PedestrianRunOver");

    /// A car of the traffic has blown up there.
    public static readonly Event<Vector3> CarExplodes = new("CarExplodes");

    /// The player shows a weapon or puts it away. A shot of his has left in a direction.
    public static readonly Event<bool> WeaponVisibility = new("WeaponVisibility");
    public static readonly Event<bool, Vector3> FireState = new("FireState");

    /// Somebody of the city has fired from a place in a direction.
    public static readonly Event<Vector3, Vector3> NpcShoots = new("NpcShoots");

    /// One of the officers has got to the player, and calls from there. Who gets away at once isn't caught yet.
    public static readonly Event<Vector3> OfficerShouts = new("OfficerShouts");

    /// Officers have the player.
    public static readonly Event PlayerCaught = new("PlayerCaught");

    /// A bullet that was fired there has hit the player here.
    public static readonly Event<Vector3, Vector3> PlayerShot = new("PlayerShot");

    /// A bullet that was fired there has hit nobody, and ended here.
    public static readonly Event<Vector3, Vector3> BulletLands = new("BulletLands");

    /// He is dead or caught: nobody is after him any more.
    public static readonly Event StopChase = new("StopChase");

    public delegate void TakenCar(int configId, Vector3 position, Vector3 angles, IReadOnlyList<(Vector3, Vector3)> colors);
}
