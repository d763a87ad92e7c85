namespace CitySim.Core;

/// <summary>Events between the game and the city simulation.</summary>
public static class CityEvents
{
    /// <summary>
    /// Loads the scene of entities with this name, or unloads all of them if the name is null. The callback gets the progress; 1 or more
    /// means done.
    /// </summary>
    public static readonly Event<string?, Action<float>> LoadScene = new("LoadScene");

    /// <summary>Switches the traffic on or off.</summary>
    public static readonly Event<bool> TrafficActive = new("TrafficActive");

    /// <summary>
    /// Sent with true when the player enters a place outside the city, which pauses the simulation, and with false when the player returns.
    /// </summary>
    public static readonly Event<bool> Resting = new("Resting");

    /// <summary>A car that the player can enter has stopped beside the player.</summary>
    public static readonly Event PlayerCloseToCar = new("PlayerCloseToCar");
    /// <summary>The car that the player could enter is no longer available.</summary>
    public static readonly Event PlayerOutOfCar = new("PlayerOutOfCar");

    /// <summary>The player wants to enter the offered car. The listener gets its table row, position, angles and colours.</summary>
    public static readonly Event<TakenCar> PlayerEnterCar = new("PlayerEnterCar");

    /// <summary>The game has created a vehicle in place of the offered car, so the simulation removes its own.</summary>
    public static readonly Event PlayerInCar = new("PlayerInCar");

    /// <summary>The player has left a vehicle.</summary>
    public static readonly Event PlayerLeaveCar = new("PlayerLeaveCar");

    /// <summary>A prop in the street is about to be knocked over: the game removes it from its tile.</summary>
    public static readonly Event<Props.Prop> PropBreaks = new("PropBreaks");
    /// <summary>A prop that was knocked over stands in its tile again.</summary>
    public static readonly Event<Props.Prop> PropStands = new("PropStands");

    /// <summary>A character that isn't simulated by the city sits down at this place (true) or gets up (false).</summary>
    public static readonly Event<Vector3, bool> SeatTaken = new("SeatTaken");

    /// <summary>
    /// Asks whether the seat at this place is free. The callback gets false if a pedestrian sits there or is on the way to it.
    /// </summary>
    public static readonly Event<Vector3, Action<bool>> SeatAsked = new("SeatAsked");

    /// <summary>A player is about to sit down at this place: a pedestrian who sits there gets up.</summary>
    public static readonly Event<Vector3> SeatNeeded = new("SeatNeeded");

    /// <summary>Moves a vehicle that blocks the road, while nobody sees it, to a place where it is in nobody's way.</summary>
    public static readonly Event<CarMarker, LocalTransform> VehicleTowed = new("VehicleTowed");

    /// <summary>A pedestrian has died. The arguments are the place and the DamageDealerID of the one who caused it.</summary>
    public static readonly Event<Vector3, int> PedestrianDied = new("PedestrianDied");

    /// <summary>A pedestrian was killed by a vehicle at this place.</summary>
    public static readonly Event<Vector3> PedestrianRunOver = new("PedestrianRunOver");

    /// <summary>A car of the traffic has exploded at this place.</summary>
    public static readonly Event<Vector3> CarExplodes = new("CarExplodes");

    /// <summary>The player draws a weapon (true) or puts it away (false).</summary>
    public static readonly Event<bool> WeaponVisibility = new("WeaponVisibility");
    /// <summary>The player fires a weapon: whether a shot was fired, and its direction.</summary>
    public static readonly Event<bool, Vector3> FireState = new("FireState");

    /// <summary>An officer or another armed character of the city has fired, from a place in a direction.</summary>
    public static readonly Event<Vector3, Vector3> NpcShoots = new("NpcShoots");

    /// <summary>An armed character of the city reloads a weapon at this place.</summary>
    public static readonly Event<Vector3> NpcReloads = new("NpcReloads");

    /// <summary>An officer has reached the player and shouts from this place. The player can still escape for a few seconds.</summary>
    public static readonly Event<Vector3> OfficerShouts = new("OfficerShouts");

    /// <summary>The officers have caught the player.</summary>
    public static readonly Event PlayerCaught = new("PlayerCaught");

    /// <summary>A bullet has hit the player. The arguments are the places where it was fired and where it hit.</summary>
    public static readonly Event<Vector3, Vector3> PlayerShot = new("PlayerShot");

    /// <summary>A bullet has ended without hitting a target. The arguments are the places where it was fired and where it ended.</summary>
    public static readonly Event<Vector3, Vector3> BulletLands = new("BulletLands");

    /// <summary>The player is dead or caught: the police stop chasing.</summary>
    public static readonly Event StopChase = new("StopChase");

    public delegate void TakenCar(int configId, Vector3 position, Vector3 angles, IReadOnlyList<(Vector3, Vector3)> colors);
}
