using Veyra.Base.Authored;

namespace Veyra.Play.Missions;

/// <summary>The match that the player waits for or takes part in.</summary>
public sealed class UserMatchData
{
    /// <summary>Id of the match; 0 for none.</summary>
    public int dungeonId;

    public MissionProperties? matchMission;

    public void Clear() => (dungeonId, matchMission) = (0, null);
}
