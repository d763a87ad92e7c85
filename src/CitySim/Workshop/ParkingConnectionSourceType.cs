namespace CitySim.Workshop;

/// <summary>Roads of a custom crossroad to which a row of parking places is connected.</summary>
public enum ParkingConnectionSourceType
{
    /// <summary>Cars come from one road and leave by another.</summary>
    Node,

    /// <summary>Cars come from a road and leave by the same one.</summary>
    SingleNode,

    /// <summary>Cars come from a road, and leave onto their way across the crossroad to another one.</summary>
    Path,
}
