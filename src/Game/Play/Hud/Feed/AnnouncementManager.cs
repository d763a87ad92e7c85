using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Hud;

/// <summary>
/// Shows news of the open world, unless the player has switched it off. News that arrives before the HUD exists is shown as soon as it
/// does.
/// </summary>
public sealed class AnnouncementManager : BaseManager<AnnouncementManager>
{
    const int MostWaiting = 20;

    static readonly Queue<(string Content, int MessageType, float DisplayTime)> waiting = [];

    /// <summary>For each event, the server times in seconds at which it was shown, and the time until which it is blocked.</summary>
    readonly Dictionary<int, (Queue<long> Shown, long BlockedUntil)> frequencies = [];

    readonly WorldNews news = new();

    public static bool IsOpen
    {
        get => PlayerPrefsUtil.GetBoolValue(PlayerPrefsUtil.WorldDynamicInfoStatus, true);
        set
        {
            PlayerPrefsUtil.SetBoolValue(PlayerPrefsUtil.WorldDynamicInfoStatus, value);
            EventManager.SendEvent(HudEvents.ShowOrHideAnnouncement, value);
        }
    }

    /// <summary>
    /// Returns whether news of this event may be shown now, and counts it if so. Too much news within a short time blocks the event for a
    /// while.
    /// </summary>
    public static bool CheckMessageFrequency(int eventId)
    {
        if (p_instance == null || !ConfigLoader.MessageMap.TryGetValue(eventId, out var row))
            return false;
        if (row.timeWindow < 1 || row.maxCount < 1 || row.blockDuration < 1)
            return true;
        var now = DayTimeManager.GetServerTimeSeconds();
        var (shown, blockedUntil) = p_instance.frequencies.TryGetValue(eventId, out var known) ? known : ([], 0);
        if (now < blockedUntil)
            return false;
        while (shown.TryPeek(out var first) && first <= now - row.timeWindow)
            shown.Dequeue();
        var isFree = shown.Count < row.maxCount;
        if (isFree)
            shown.Enqueue(now);
        p_instance.frequencies[eventId] = (shown, isFree ? 0 : now + row.blockDuration);
        return isFree;
    }

    public static void ShowDynamicAnnouncement(string content, int messageType, float displayTime)
    {
        if (content.Length == 0)
            return;
        if (UIManager.TryGetPanel<HudSharedPanel>(PanelEnum.HudShared, out _))
            EventManager.SendEvent(HudEvents.ShowDynamicMessage, content, messageType, displayTime);
        else if (waiting.Count < MostWaiting)
            waiting.Enqueue((content, messageType, displayTime));
    }

    public static void InitAfterHudSharedPanel()
    {
        while (waiting.TryDequeue(out var news))
            EventManager.SendEvent(HudEvents.ShowDynamicMessage, news.Content, news.MessageType, news.DisplayTime);
    }

    protected override Task OnInit()
    {
        Listen(SceneCmd.NotifyWanted, news.Take);
        Listen(SceneCmd.WorldMsgNtf, news.Show);
        return Task.CompletedTask;
    }
}
