using Veyra.Framework.Manager;
using Veyra.Framework.UI;
using Veyra.Gameplay.Config;
using Veyra.Gameplay.Modules.UI;

namespace PicturesTests;

/// What one reads while a game within the city loads.
public class GameModeLoading : GamePicture
{
    protected override async Task Open()
    {
        ConfigLoader.CopyLoadingMap[1] = new CopyLoading
        {
            id = 1, maintitle = "港口夜行 Harbour by night", subtitle = "四人合作 Four players", icon = "UI/Pictures/Night.jpg",
            desc = "天亮之前把货带出港口。别让灯塔照到你。Bring the goods out of the harbour before dawn, and stay out of the light.",
        };
        foreach (var other in ConfigLoader.LoadingTipsMap.Keys.Where(static id => id != 3).ToArray())
            ConfigLoader.LoadingTipsMap.Remove(other);
        await UIManager.Open<LoadingGameModePanel>();
        EventManager.SendEvent(EventId.OnUpdateLoadingProgress, 40f);
    }
}
