/*
 * Treats a message as active while remainingTime is above 0. Show starts the countdown, and
 * HideMessage ends it, called either by OnUpdate or by the feed when it drops the message early.
 */
namespace Veyra.Play.Hud;

/// <summary>Base class for messages in the feed. A message disappears when its time has run out.</summary>
public abstract class DynamicItemWidget<TView> : UIWidget<TView>, IDynamicItem where TView : UIView, new()
{
    protected const float UsualTime = 10;

    const string Motion = "ShowDynamicInfoWidget";

    float remainingTime;

    public bool IsActive => remainingTime > 0;

    public void HideMessage()
    {
        remainingTime = 0;
        RootElement!.IsShown = false;
    }

    protected void Show(float seconds)
    {
        remainingTime = seconds;
        RootElement!.IsShown = true;
        // Moves the reused widget behind its siblings, so that the latest message comes last in
        // the group.
        SetAsLastSibling();
        InitMotionState(Motion);
        TryPlay(Motion);
    }

    protected override Task OnCreate()
    {
        HideMessage();
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        if (IsActive && (remainingTime -= deltaTime) <= 0)
            HideMessage();
    }
}
