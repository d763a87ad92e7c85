namespace CitySim.Workshop;

public enum CornerType
{
    /// <summary>People walk in a straight line from one pavement to the other.</summary>
    Straight,

    /// <summary>People walk round the point where both pavements meet.</summary>
    Corner,

    /// <summary>The pavements aren't connected.</summary>
    Disabled,
}
