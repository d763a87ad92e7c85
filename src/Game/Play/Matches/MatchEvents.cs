using Veyra.Protocol;

namespace Veyra.Play.Matches;

/// How the search for a match goes, and what happens in a loot run.
public static class MatchEvents
{
    public static readonly Event ChooseDungeon = new("ChooseDungeon");

    /// StoreManager.MatchInfo has been told anew; the second only when its state is another one.
    public static readonly Event MatchChanged = new("MatchChanged");
    public static readonly Event<MatchStateProto> MatchStateChanged = new("MatchStateChanged");

    public static readonly Event TreasureHuntGoalUpdate = new("TreasureHuntGoalUpdate");
    public static readonly Event TreasureHuntEnemyInfoUpdate = new("TreasureHuntEnemyInfoUpdate");
    public static readonly Event TreasurePlayerDataChange = new("TreasurePlayerDataChange");

    /// What lies in the lockers is known anew.
    public static readonly Event TreasureHuntLootUpdate = new("TreasureHuntLootUpdate");

    /// The alarm has just become full.
    public static readonly Event PauseReinforcement = new("PauseReinforcement");

    /// With the number of the game.
    public static readonly Event<int> PlayDungeonAudio = new("PlayDungeonAudio");

    /// Whether he got out.
    public static readonly Event<bool> ShowGameResult = new("ShowGameResult");
}
