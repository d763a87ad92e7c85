using Veyra.Protocol;

namespace Veyra.Play.Tips;

/// <summary>Opens and closes the panels that belong to play.</summary>
public sealed partial class MuiPanelOpenTool
{
    /// <summary>Panels that stay open when the scene changes: error messages, questions and loading screens.</summary>
    static readonly PanelEnum[] staying = [PanelEnum.NetPopUps, PanelEnum.PopUp, PanelEnum.LoadingNew, PanelEnum.SplashScreen];

    static readonly Func<Task>[] ofPlay =
    [
        () => SceneManager.UniverseType != SceneTypeEnumProto.Dungeon ? Open<HudDefaultPanel>()
            : GameLevels.IsLootRun(SceneManager.DungeonId) ? Open<HudInGamePanel>() : Open<GameplayHudPanel>(),
        Open<HudSharedPanel>, Open<LittlePopPanel>, Open<PedInfoPanel>, Open<FadeInOutPanel>, Open<NavHudPanel>,
        Open<InteractionHintPCPanel>, Open<MainHudPanel>, Open<SubtitlesPanel>, Open<InteractionPanel>, Open<PingPanel>,
        Open<VideoClipPanel>,
    ];

    static bool hasOpened;

    public static bool IsMainHudShown { get; private set; }

    /// <summary>
    /// Opens the panels for play. Each starts in a frame of its own, so that no frame is long. If one fails, the others still open.
    /// </summary>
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

    /// <summary>
    /// Closes the panels of the scene that the player leaves, and a question that he hasn't answered there. Panels above the layer for
    /// full screens stay open, and so do messages about the connection.
    /// </summary>
    public static Task ClosePanelWhenSwitchScene()
    {
        IsMainHudShown = false;
        if (!NetManager.isPushSystem && !NetManager.isWaitingForReconnect)
            PopupManager.Hide();
        MuiTool.EffectTool?.ToggleDeathEffect(false);
        return Task.WhenAll(UIManager.CurPanelDict[UIEnum.UIRoot.Plane].Take((int)UIEnum.UILayer.Full + 1)
            .SelectMany(static panels => panels)
            .Where(static panel => !staying.Contains(panel.Name)).ToArray().Select(static panel => UIManager.Close(panel)));
    }

    /// <summary>Closes all panels of play, because the player returns to the title. Opens the panels for short messages again.</summary>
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
