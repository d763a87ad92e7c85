/*
 * Gives feed entries one countdown that decides both whether they are visible and whether they are
 * active. Subclasses fill in their content and then call Show, which starts it. OnUpdate runs it
 * down and hides the entry at zero, and HideMessage can end it early.
 */
using Engine;
using Engine.Interface;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// Something in the feed. It goes when its time has run out.
public abstract class DynamicItemWidget : UIWidget
{
    protected const float UsualTime = 10;

    const string Motion = "ShowDynamicInfoWidget";

    float _remainingTime;

    public bool IsActive => _remainingTime > 0;

    public void HideMessage()
    {
        _remainingTime = 0;
        RootElement!.Style.Display = Display.None;
    }

    protected void Show(float seconds)
    {
        _remainingTime = seconds;
        RootElement!.Style.Display = Display.Flex;
        // A reused widget may stand anywhere among its siblings; moving it last keeps the newest
        // entry at the bottom.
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
        if (IsActive && (_remainingTime -= deltaTime) <= 0)
            HideMessage();
    }
}
