using Engine;
using Veyra.Framework.Core;
using Veyra.Framework.Lib;
using Veyra.Framework.UI;
using Veyra.Gameplay.Manager;
using Veyra.Gameplay.Modules.UI;

namespace Veyra.Gameplay.Flow;

/// Leads the player from the first manager to the title, from there into the city, and back. The way itself is GameFsm.
public sealed class LaunchManager : BaseManager<LaunchManager>
{
    static readonly PanelEnum[] closedByEscape = [PanelEnum.Map, PanelEnum.SettingsPopUp, PanelEnum.SplashPopUps, PanelEnum.SplashAnnouncement, PanelEnum.SplashAge];

    readonly GameFsm _fsm = new();

    /// In the city, not at the title or on the way.
    public static bool IsPlaying => GetCurrentState() is Shutdown;

    /// Takes the update screen away, as soon as the title stands.
    internal static Func<Task>? OverCallback { get; private set; }

    public static void Start(Func<Task> overCallback)
    {
        OverCallback = overCallback;
        p_instance!._fsm.Start();
    }

    /// Null before the start and after the end.
    public static FsmState<GameFsm>? GetCurrentState() => p_instance?._fsm.GetCurrentState();

    /// Goes on to the next part of the way, when the current one knows this trigger.
    public static void Fire(string trigger) => p_instance!._fsm.Fire(trigger);

    public static void ChangeState<T>() where T : GameState => p_instance!._fsm.ChangeState<T>();

    /// The player reads the fault and chooses where to go on.
    public static void EnterExceptionState(string fault)
    {
        CheckException.Fault = fault;
        ChangeState<CheckException>();
    }

    /// Back to the title.
    public static void Leave() => ChangeState<WaitingLogin>();

    /// The menu, or the way out of what is open. False up to the title, where only the game itself is left to leave.
    public static bool PressEscape()
    {
        // These have a key of their own for the way back.
        var hasSettings = IsOpen(PanelEnum.Settings) || IsOpen(PanelEnum.Setting);
        if (Update.SplashPopUpsPanel.Decline())
            return true;
        if (PopupManager.IsAnyPopupShowing)
            PopupManager.Decline();
        else if (closedByEscape.FirstOrDefault(IsOpen) is not PanelEnum.None and var open)
            UIManager.Close(open).Forget();
        else if (IsPlaying && !hasSettings && !TeleportToPointManager.IsTeleporting())
            UIManager.Open<SettingsPopUpPanel>().Forget();
        else
            return hasSettings || GetCurrentState() is not (null or GameInitialize or WaitingLogin or Login);
        return true;
    }

    static bool IsOpen(PanelEnum panel) => UIManager.IsInit && UIManager.TryGetPanel<UIPanel>(panel, out _);

    protected override void OnShutdown() => _fsm.Dispose();
}
