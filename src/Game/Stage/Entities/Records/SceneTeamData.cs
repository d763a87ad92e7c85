using Veyra.Protocol;

namespace Veyra.Stage.Entities;

public partial class SceneTeamData
{
    /// <summary>Whether the player is in a team. TeamInfo isn't reset when the player leaves it.</summary>
    public bool IsInTeam { get; private set; }

    partial void OnUpdating(SceneTeamProto message) => IsInTeam = message.TeamInfo != null;

    partial void OnReset() => IsInTeam = false;
}
