namespace CitySim.Navigation;

/// <summary>State of a person who can leave the straight way to walk round cars.</summary>
public struct NavAgentComponent : IComponent
{
    internal WayOnGround Way;

    /// <summary>Game time at which the person looks ahead again.</summary>
    internal double LooksAt;

    /// <summary>Game time at which the person searches for a way; 0 if none is needed.</summary>
    internal double SearchesAt;

    /// <summary>Destination of the current way. If the person's destination changes, the way is dropped.</summary>
    internal Vector3 PathEndPosition;
}
