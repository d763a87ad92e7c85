namespace Veyra.Server.Authored;

/// <summary>A mission with its stages, areas, units and reward.</summary>
public partial class MissionFile
{
    public MainMission main = new();
    public SubMission[] stages = [];

    /// <summary>Returns the mission without its units, for callers that put them up themselves.</summary>
    internal MissionFile WithoutUnits() => new() { main = main, stages = stages, areas = areas, levels = levels, reward = reward };

    internal int Number => main.missionID;

    internal bool IsForTeams => main.missionProperties.taskClassification == TaskClassification.Team;

    /// <summary>Largest number of players who can take part together in the city.</summary>
    internal int MostPlayers => Math.Min(main.missionProperties.teamMemberAmountLimit, main.missionProperties.missionMemberMaxAmountLimit);

    /// <summary>Tells whether the mission is made for a kind of vehicle. Most missions name none, and begin on foot.</summary>
    internal bool Allows(World.Vehicle vehicle) => main.missionProperties.vehicleIDs.Contains(vehicle.Kind.id);

    /// <summary>
    /// Money that the mission promises, in hundredths of a yuan: its reward and the pay for its deliveries, without tips.
    /// </summary>
    internal int Pay => reward.money + stages.SelectMany(static stage => stage.completionConditions).OfType<DeliverGoods>()
        .Sum(static goods => goods.RewardNumber * Math.Min(goods.AreaConfigs.Sum(static group => group.RandomCount),
            goods.TotalCount > 0 ? goods.TotalCount : int.MaxValue));

    /// <summary>True for missions that begin at a ring in the city. Those of matches have none.</summary>
    internal bool HasRing => main.activatePos != default;

    /// <summary>
    /// True if somebody offers the mission by phone. It can then begin anywhere, and continues at the stage that was reached before.
    /// </summary>
    internal bool IsCall => main.callerID != 0;
}
