namespace Veyra.Server.Authored;

/// One mission, with all that belongs to it.
public partial class MissionFile
{
    public MainMission main = new();
    public SubMission[] stages = [];

    /// For whoever has put up all that it needs.
    internal MissionFile WithoutUnits() => new() { main = main, stages = stages, areas = areas, reward = reward };

    internal int Number => main.missionID;

    internal bool IsForTeams => main.missionProperties.taskClassification == TaskClassification.Team;

    /// Without a ring it begins with a call.
    internal bool HasRing => main.activatePos != default;
}
