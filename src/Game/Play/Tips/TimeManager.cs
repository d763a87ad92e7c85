namespace Veyra.Play.Tips;

/// <summary>Runs countdowns in whole seconds, and shows the player how long he has to wait.</summary>
public sealed class TimeManager : BaseManager<TimeManager>
{
    readonly List<Countdown> activeCountdowns = [];
    int countdownIdCounter;

    static TipsFloatPanel? Tips => UIManager.TryGetPanel<TipsFloatPanel>(PanelEnum.TipsFloat, out var panel) ? panel : null;

    /// <summary>
    /// Starts a countdown. <paramref name="onTick"/> gets the remaining seconds, now and whenever they change. Returns the id for
    /// cancelling it.
    /// </summary>
    public static int StartCountdown(int seconds, Action<int>? onTick, Action? onComplete)
    {
        var end = Time.UnscaledNow + seconds;
        return p_instance!.Start(() => (int)Math.Ceiling(end - Time.UnscaledNow - Countdown.Rounding), onTick, onComplete);
    }

    /// <summary>Starts a countdown that ends at a server time, given in seconds since 1970.</summary>
    public static int StartCountdownByEndTime(long endTime, Action<int>? onTick, Action? onComplete) =>
        p_instance!.Start(() => (int)Math.Clamp(endTime - DayTimeManager.GetServerTimeSeconds(), 0, int.MaxValue), onTick, onComplete);

    /// <summary>Cancels a countdown; its callbacks are no longer called. Returns false if it has already ended.</summary>
    public static bool CancelCountdown(int countdownId) =>
        p_instance!.activeCountdowns.RemoveAll(countdown => countdown.Id == countdownId) > 0;

    public static void SetCountdownTips(string tips, int time, Action? clickAction) =>
        Tips?.SetInfo(tips, GetTimeFormat(time), clickAction);

    public static void SetCountdownImage(string leftImage, string rightImage) => Tips?.SetImage(leftImage, rightImage);

    public static void Hide() => Tips?.HideInfo();

    /// <summary>Formats seconds as minutes and seconds.</summary>
    public static string GetTimeFormat(int seconds) => $"{seconds / 60:D2}:{seconds % 60:D2}";

    protected override void OnUpdate(float deltaTime)
    {
        // Callbacks can cancel other countdowns, so the list may shrink.
        for (var i = activeCountdowns.Count - 1; i >= 0; i = Math.Min(i, activeCountdowns.Count) - 1)
            Step(activeCountdowns[i]);
    }

    protected override void OnShutdown() => activeCountdowns.Clear();

    int Start(Func<int> left, Action<int>? onTick, Action? onComplete)
    {
        var made = new Countdown(countdownIdCounter++, left, onTick, onComplete);
        activeCountdowns.Add(made);
        Step(made);
        return made.Id;
    }

    void Step(Countdown countdown)
    {
        var left = Math.Max(0, countdown.Left());
        if (left == countdown.Told)
            return;
        countdown.Told = left;
        try
        {
            countdown.OnTick?.Invoke(left);
            if (left == 0 && activeCountdowns.Remove(countdown))
                countdown.OnComplete?.Invoke();
        }
        catch (Exception exception)
        {
            activeCountdowns.Remove(countdown);
            MLog.Exception(exception, nameof(TimeManager));
        }
    }

    sealed record Countdown(int Id, Func<int> Left, Action<int>? OnTick, Action? OnComplete)
    {
        /// <summary>Seconds by which a frame may be too early and still complete a second.</summary>
        internal const double Rounding = 0.0001;

        internal int Told { get; set; } = -1;
    }
}
