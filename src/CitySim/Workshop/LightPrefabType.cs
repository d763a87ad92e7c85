namespace CitySim.Workshop;

/// <summary>Directions in which a traffic light has lamps. Each lamp shows the light of the road from which it is seen.</summary>
public enum LightPrefabType
{
    /// <summary>Only for the cars that approach on the road of the light.</summary>
    OneWay,

    /// <summary>Also for the cars from the opposite road.</summary>
    TwoWay,

    /// <summary>Also for the cars from both sides.</summary>
    FourWay,
}
