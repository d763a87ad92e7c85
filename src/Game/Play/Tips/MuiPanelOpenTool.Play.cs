using Veyra.Protocol;
using static Veyra.Base.Interface.UIEnum;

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
    /// Closes all full screens and menus, ends a phone call and puts the phone or the tablet away, because something happens to the player:
    /// he dies, is arrested, or begins or finishes a match. <paramref name="spared"/> stay open.
    /// </summary>
    public static void CloseScreens(params PanelEnum[] spared)
    {
        TakeDevicesAway();
        foreach (var layer in new[] { UILayer.Full, UILayer.Pop })
            UIManager.CloseLayer(layer, [.. staying, PanelEnum.LittlePop, .. spared]).Forget();
    }

    /// <summary>Closes the open question, which has become pointless. Questions about the connection stay open.</summary>
    internal static void CloseQuestion()
    {
        if (!NetManager.isPushSystem && !NetManager.isWaitingForReconnect)
            PopupManager.Hide();
    }

    /// <summary>
    /// Closes everything that belongs to the scene that the player leaves, and a question that he hasn't answered there. Short messages and
    /// those about the connection stay open.
    /// </summary>
    public static Task ClosePanelWhenSwitchScene()
    {
        IsMainHudShown = false;
        CloseQuestion();
        MuiTool.EffectTool?.ToggleDeathEffect(false);
        return CloseLayers(UILayer.Hud, UILayer.Full, UILayer.Pop);
    }

    /// <summary>Closes all panels of play, because the player returns to the title. Opens the panels for short messages again.</summary>
    public static async Task ClosePanelsOfPlay()
    {
        if (!hasOpened)
            return;
        hasOpened = IsMainHudShown = false;
        await CloseLayers(Enum.GetValues<UILayer>());
        await OpenTips();
    }

    static Task CloseLayers(params UILayer[] layers)
    {
        TakeDevicesAway();
        return Task.WhenAll(layers.Select(static layer => UIManager.CloseLayer(layer, staying)));
    }

    static void TakeDevicesAway()
    {
        Phone.Contacts.PhoneManager.GiveWay();
        Phone.MuiPhoneTool.TakeAway();
        Phone.MuiPadTool.TakeAway();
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
