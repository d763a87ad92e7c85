using Veyra.Protocol;

namespace Veyra.Stage.Entities;

public partial class SceneTeamData
{
    /// TeamInfo stays after he has left.
    public bool IsInTeam { get; private set; }

    partial void OnUpdating(SceneTeamProto message) => IsInTeam = message.TeamInfo != null;

    partial void OnReset() => IsInTeam = false;
}
