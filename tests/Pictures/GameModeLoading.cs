using Veyra.Config;

namespace PicturesTests;

/// <summary>The loading screen of a match.</summary>
public class GameModeLoading : GamePicture
{
    protected override async Task Open()
    {
        ConfigLoader.CopyLoadingMap[1] = new CopyLoading
        {
            id = 1, maintitle = "Harbour by night", subtitle = "Four players", icon = "UI/Pictures/Avenue_Night.jpg",
            desc = "Bring the goods out of the harbour before dawn, and stay out of the light.",
        };
        foreach (var other in ConfigLoader.LoadingTipsMap.Keys.Where(static id => id != 3).ToArray())
            ConfigLoader.LoadingTipsMap.Remove(other);
        await UIManager.Open<LoadingGameModePanel>();
        EventManager.SendEvent(StartEvents.OnUpdateLoadingProgress, 40f);
    }
}
