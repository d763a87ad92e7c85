namespace Veyra.Server.World;

/// <summary>What a role has done of the city's missions.</summary>
sealed record MissionRecord
{
    /// <summary>The numbers of those that were won.</summary>
    public List<int> Won { get; init; } = [];

    /// <summary>The one in which he can go on; null for none.</summary>
    public OpenMission? Open { get; init; }

    /// <summary>What he has earned while he was away; null for nothing.</summary>
    public UnpaidMission? Unpaid { get; init; }
}
