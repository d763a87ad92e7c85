using Veyra.Config;

namespace PicturesTests;

/// <summary>The loading screen of a match that the team's leader has chosen. The player himself chose another one last.</summary>
public class GameModeLoading : GamePicture
{
    protected override async Task Open()
    {
        const int found = 11;
        await StoreManager.CreateInstance();
        StoreManager.MatchInfo.Op.ProcessNetData(new Veyra.Protocol.UserMatchData { DungeonId = found });
        ConfigLoader.CopyLoadingMap[found] = new CopyLoading
        {
            id = found, maintitle = "Harbour by night", subtitle = "Four players", icon = "UI/Pictures/Avenue_Night.jpg",
            desc = "Bring the goods out of the harbour before dawn, and stay out of the light.",
        };
        foreach (var other in ConfigLoader.LoadingTipsMap.Keys.Where(static id => id != 3).ToArray())
            ConfigLoader.LoadingTipsMap.Remove(other);
        await UIManager.Open<LoadingGameModePanel>();
        EventManager.SendEvent(StartEvents.OnUpdateLoadingProgress, 40f);
    }
}
