/*
 * Opens and closes the panels of play as one group. Opening runs side by side, and the two events
 * go out when all attempts have ended, successful or not.
 */
using Veyra.Framework.Manager;
using Veyra.Framework.UI;
using Veyra.MLogRuntime;

namespace Veyra.Gameplay.Modules.UI;

/// Which panels are open while one plays.
public sealed partial class MuiPanelOpenTool
{
    public static bool IsMainHudShown { get; private set; }

    /// One that fails leaves the others as they are.
    public static async Task OpenPanelWhenEnterGamePlay()
    {
        // A panel added here must also be added to ClosePanelsOfPlay, or it stays open after play.
        await Task.WhenAll(Open<HudDefaultPanel>(), Open<HudSharedPanel>(), Open<LittlePopPanel>(), Open<PedInfoPanel>(), Open<FadeInOutPanel>(), Open<NavHudPanel>(), Open<InteractionHintPCPanel>(), Open<InteractionPanel>(), Open<PingPanel>());
        IsMainHudShown = true;
        EventManager.SendEvent(EventId.ShowMainHud);
        // Sent after the opening, because HudSharedPanel turns its handlers on only near the end
        // of its OnOpen.
        EventManager.SendEvent(EventId.EnterDefault);
    }

    public static Task ClosePanelsOfPlay() =>
        Task.WhenAll(new[] { PanelEnum.HudDefault, PanelEnum.HudShared, PanelEnum.LittlePop, PanelEnum.PedInfo, PanelEnum.FadeInOut, PanelEnum.NavHud, PanelEnum.InteractionHintPC, PanelEnum.Interaction, PanelEnum.Ping }.Select(static panel => UIManager.Close(panel)));

    /// <summary>
    /// Logs a failure and ends normally, so Task.WhenAll doesn't throw and the events are still
    /// sent.
    /// </summary>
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
