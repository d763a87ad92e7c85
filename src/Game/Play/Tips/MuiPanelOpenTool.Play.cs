using Veyra.Protocol;

namespace Veyra.Play.Tips;

/// Which panels are open while one plays.
public sealed partial class MuiPanelOpenTool
{
    /// What the game says anywhere, and what covers the way.
    static readonly PanelEnum[] staying = [PanelEnum.NetPopUps, PanelEnum.PopUp, PanelEnum.LoadingNew, PanelEnum.SplashScreen];

    static readonly Func<Task>[] ofPlay =
    [
        () => SceneManager.UniverseType != SceneTypeEnumProto.Dungeon ? Open<HudDefaultPanel>()
            : GameLevels.IsLootRun(SceneManager.DungeonId) ? Open<HudInGamePanel>() : Open<GameplayHudPanel>(),
        Open<HudSharedPanel>, Open<LittlePopPanel>, Open<PedInfoPanel>, Open<FadeInOutPanel>, Open<NavHudPanel>,
        Open<InteractionHintPCPanel>, Open<MainHudPanel>, Open<SubtitlesPanel>, Open<InteractionPanel>, Open<PingPanel>, Open<VideoClipPanel>,
    ];

    static bool hasOpened;

    public static bool IsMainHudShown { get; private set; }

    /// One that fails leaves the others as they are. Each begins in a frame of its own, since all together would hold one up.
    public static async Task OpenPanelWhenEnterGamePlay()
    {
        hasOpened = true;
        var opening = new List<Task>();
        foreach (var open in ofPlay)
        {
            opening.Add(open());
            await Frame.Next();
            if (!hasOpened)
                return;
        }
        await Task.WhenAll(opening);
        IsMainHudShown = true;
        EventManager.SendEvent(HudEvents.ShowMainHud);
        EventManager.SendEvent(HudEvents.EnterDefault);
    }

    /// What he had open in the scene that he leaves. Loading screens, questions and notes stay.
    public static Task ClosePanelWhenSwitchScene()
    {
        IsMainHudShown = false;
        MuiTool.EffectTool?.ToggleDeathEffect(false);
        return Task.WhenAll(UIManager.CurPanelDict[UIEnum.UIRoot.Plane].Take((int)UIEnum.UILayer.Full + 1)
            .SelectMany(static panels => panels)
            .Where(static panel => !staying.Contains(panel.Name)).ToArray().Select(static panel => UIManager.Close(panel)));
    }

    /// All that he had open in the city, and what was said there. At the title there is nothing of it.
    public static async Task ClosePanelsOfPlay()
    {
        if (!hasOpened)
            return;
        hasOpened = IsMainHudShown = false;
        await Task.WhenAll(UIManager.CurPanelDict[UIEnum.UIRoot.Plane].SelectMany(static panels => panels)
            .Where(static panel => !staying.Contains(panel.Name))
            .ToArray().Select(static panel => UIManager.Close(panel)));
        await OpenTips();
    }

    static async Task Open<T>() where T : UIPanel, new()
    {
        try
        {
            await UIManager.Open<T>();
        }
        catch (Exception exception)
        {
            MLog.Exception(exception, "Opening " + typeof(T).Name);
        }
    }
}
