using Veyra.Protocol;

namespace Veyra.Play.Matches;

/// <summary>Events about the search for a match, and about loot runs.</summary>
public static class MatchEvents
{
    public static readonly Event ChooseDungeon = new("ChooseDungeon");

    /// <summary>The server has sent news about the match; see <see cref="StoreManager.MatchInfo"/>.</summary>
    public static readonly Event MatchChanged = new("MatchChanged");
    /// <summary>The state of the match has changed.</summary>
    public static readonly Event<MatchStateProto> MatchStateChanged = new("MatchStateChanged");

    public static readonly Event TreasureHuntGoalUpdate = new("TreasureHuntGoalUpdate");
    public static readonly Event TreasureHuntEnemyInfoUpdate = new("TreasureHuntEnemyInfoUpdate");
    public static readonly Event TreasurePlayerDataChange = new("TreasurePlayerDataChange");

    /// <summary>The contents of the lockers have changed.</summary>
    public static readonly Event TreasureHuntLootUpdate = new("TreasureHuntLootUpdate");

    /// <summary>The alarm level has reached its maximum.</summary>
    public static readonly Event PauseReinforcement = new("PauseReinforcement");

    /// <summary>Plays the sound of the match with this id.</summary>
    public static readonly Event<int> PlayDungeonAudio = new("PlayDungeonAudio");

    /// <summary>The server has reported the result of the match with this id.</summary>
    public static readonly Event<int> DungeonSucceed = new("DungeonSucceed"), DungeonFailed = new("DungeonFailed");

    /// <summary>The player's loot run has ended: true if he has escaped.</summary>
    public static readonly Event<bool> ShowGameResult = new("ShowGameResult");
}
