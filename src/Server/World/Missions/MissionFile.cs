namespace Veyra.Server.Authored;

/// One mission, with all that belongs to it.
public partial class MissionFile
{
    public MainMission main = new();
    public SubMission[] stages = [];

    internal int Number => main.missionID;

    internal bool IsForTeams => main.missionProperties.taskClassification == TaskClassification.Team;

    /// Without a ring it begins with a call.
    internal bool HasRing => main.activatePos != default;
}
