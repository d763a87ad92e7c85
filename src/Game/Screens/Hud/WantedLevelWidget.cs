/*
 * Shows the player's wanted level as a row of up to five stars. OnUpdate reads the level and
 * redraws only when it differs from the one drawn last. A currency event, heard from OnCreate
 * until OnClear, hides the row for Pause seconds, after which the level is read anew to decide
 * whether it comes back.
 */
using Engine;
using Engine.Interface;
using Veyra.Framework.Manager;
using Veyra.Framework.UI;
using Veyra.Gameplay.Modules.BigWorld;

namespace Veyra.Gameplay.Modules.UI;

/// Stars while the police look for the player, as many as they want him. They step aside when money comes or goes.
public sealed class WantedLevelWidget : UIWidget
{
    /// In seconds.
    const float Pause = 3.1f;

    Element[] stars = [];
    long _wantedLevel;

    public override WidgetEnum Name => WidgetEnum.WantedLevelWidget;

    public override Type ViewType => typeof(WantedLevelWidgetView);

    /// <summary>
    /// No player or no status data counts as level 0, which hides the row.
    /// </summary>
    static long WantedStatusLevel => DataManager.Player?.WantedStatusData?.WantedStatusLevel ?? 0;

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
        var view = (WantedLevelWidgetView)_baseView!;
        stars = [view.level1Image, view.level2Image, view.leve3Image, view.level4Image, view.level5Image];
        Display(false);
        EventManager.Subscribe(EventId.UpdateCurrencyAmount, Hide);
        return Task.CompletedTask;
    }

    protected override void OnClear() => EventManager.Unsubscribe(EventId.UpdateCurrencyAmount, Hide);

    protected override void OnUpdate(float deltaTime)
    {
        var level = WantedStatusLevel;
        if (level == _wantedLevel)
            return;
        // Still the old level here, so it must be tested before it is overwritten: going from 0 to
        // 2 flashes, going from 2 to 3 doesn't.
        if (_wantedLevel == 0)
            ShowMotion();
        _wantedLevel = level;
        Display(level > 0);
        // Level 3 shows the stars with index 0 to 2; a level above 5 shows all five.
        for (var i = 0; i < stars.Length; i++)
            stars[i].Style.Display = i < level ? Engine.Interface.Display.Flex : Engine.Interface.Display.None;
    }

    void Hide()
    {
        if (_wantedLevel > 0)
            StepAside().Forget();
    }

    async Task StepAside()
    {
        Display(false);
        await Frame.Delay(Pause);
        // The view may have gone during the wait, and Display needs its root.
        if (_baseView != null)
            Display(WantedStatusLevel > 0);
    }

    void Display(bool isShown) => RootElement!.Style.Display = isShown ? Engine.Interface.Display.Flex : Engine.Interface.Display.None;
}
