namespace Veyra.World.City;

/// What the player hears of the police.
public enum PoliceNews
{
    /// They are after him, for something else than what follows.
    AfterHim,
    RanSomebodyDown,
    TookPatrolCar,

    /// An officer has got to him: he is caught when he stays.
    AboutToCatch,

    GotAway,
}
