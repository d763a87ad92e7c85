namespace Veyra.World.City;

/// <summary>Messages to the player about the police.</summary>
public enum PoliceNews
{
    /// <summary>The police begin to chase the player, for any reason without a message of its own.</summary>
    Chase,
    RanSomebodyDown,
    TookPatrolCar,

    /// <summary>An officer has reached the player and will arrest him if he doesn't move away.</summary>
    AboutToCatch,

    GotAway,
}
