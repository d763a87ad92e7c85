using Veyra.Base.Authored;

namespace Veyra.Play.Missions;

/// The match that he waits for, or is in.
public sealed class UserMatchData
{
    /// 0 for none.
    public int dungeonId;

    public MissionProperties? matchMission;

    public void Clear() => (dungeonId, matchMission) = (0, null);
}
