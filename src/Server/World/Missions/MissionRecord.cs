namespace Veyra.Server.World;

/// <summary>The stored progress of a role in the city's missions.</summary>
sealed record MissionRecord
{
    /// <summary>Numbers of the missions that the role has won.</summary>
    public List<int> Won { get; init; } = [];

    /// <summary>The mission that can be continued; null if there is none.</summary>
    public OpenMission? Open { get; init; }

    /// <summary>Pay for a mission that was won while the player was offline; null if there is none.</summary>
    public UnpaidMission? Unpaid { get; init; }
}
