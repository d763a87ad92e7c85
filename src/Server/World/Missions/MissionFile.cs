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

    /// <summary>Hundredths that the mission promises: its reward and its deliveries, without tips.</summary>
    internal int Pay => reward.money + stages.SelectMany(static stage => stage.completionConditions).OfType<DeliverGoods>()
        .Sum(static goods => goods.RewardNumber * goods.AreaConfigs.Sum(static group => group.RandomCount));

    /// <summary>True for missions of the city. Those of halls and matches have no ring.</summary>
    internal bool HasRing => main.activatePos != default;

    /// <summary>True if somebody offers it by phone. It can begin anywhere then, and goes on from the stage that was reached.</summary>
    internal bool IsCall => main.callerID != 0;
}
