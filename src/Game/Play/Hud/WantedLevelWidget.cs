using CitySim.Police;
using Engine.Interface;

namespace Veyra.Play.Hud;

/// <summary>
/// Stars that show how much the police want the player. They blink while no officer sees the player, and disappear for a moment when the
/// player's cash changes.
/// </summary>
public sealed class WantedLevelWidget : UIWidget<WantedLevelWidgetView>
{
    /// <summary>Seconds for which the stars are hidden when the cash changes.</summary>
    const float Pause = 3.1f;

    /// <summary>Seconds out of sight after which the stars begin to blink.</summary>
    const double Lost = 1.5;

    /// <summary>Duration in seconds of the first blink.</summary>
    const double FirstBlink = 0.5;

    /// <summary>Seconds by which each blink is longer than the one before.</summary>
    const double Slower = 0.1;

    Element[] stars = [];
    long wantedLevel;

    /// <summary>Seconds since the player disappeared from the police's sight; negative while they still see the player.</summary>
    internal static double OutOfSight => (DefaultWorldUtils.DefaultWorld?.System<ChaserController>().LostFor ?? 0) - Lost;

    internal static long WantedStatusLevel => DataManager.Player?.WantedStatusData?.WantedStatusLevel ?? 0;

    public void ShowMotion()
    {
        for (var i = 1; i <= 5; i++)
        {
            InitMotionState($"FlashWantedLevel{i}");
            TryPlay($"FlashWantedLevel{i}");
        }
    }

    protected override Task OnCreate()
    {
        stars = [View.level1Image, View.level2Image, View.leve3Image, View.level4Image, View.level5Image];
        Display(false);
        Listen(InventoryEvents.UpdateCurrencyAmount, Hide);
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        var level = WantedStatusLevel;
        if (level > 0)
            RootElement!.SetClass("unseen", !IsLit(OutOfSight));
        if (level == wantedLevel)
            return;
        if (wantedLevel == 0)
        {
            AudioManager.PlayAlertSound();
            ShowMotion();
        }
        wantedLevel = level;
        Display(level > 0);
        for (var i = 0; i < stars.Length; i++)
            stars[i].IsShown = i < level;
    }

    /// <summary>Returns whether the stars are lit. They blink ever more slowly while the player is out of sight.</summary>
    internal static bool IsLit(double lostFor)
    {
        var phase = FirstBlink;
        for (; lostFor > 2 * phase; phase += Slower)
            lostFor -= 2 * phase;
        return lostFor < phase;
    }

    void Hide()
    {
        if (wantedLevel > 0)
            StepAside().Forget();
    }

    async Task StepAside()
    {
        Display(false);
        await Frame.Delay(Pause);
        if (HasView)
            Display(WantedStatusLevel > 0);
    }

    void Display(bool isShown) => RootElement!.IsShown = isShown;
}
