/*
 * Shows the item in the player's hand, uses it on a press and destroys it after a long hold. The
 * close button and the input event both lead to DestroyHoldItem, which starts or ends the hold.
 * OnUpdate adds up the time, fills the arc and destroys the item once two seconds are passed.
 */
using Engine.Interface;
using Veyra.Framework.Manager;
using Veyra.Framework.UI;
using Veyra.Gameplay.Config;
using Veyra.Gameplay.Modules.BigWorld;

namespace Veyra.Gameplay.Modules.UI;

/// What is in the player's hand. Who holds the key long enough throws it away.
public sealed class HeldItemPanel : UIPanel
{
    /// Seconds.
    const float _maxTime = 2;

    bool _beingDestroyed;
    float _sumTime;

    public override PanelEnum Name => PanelEnum.HeldItem;

    public override Type ViewType => typeof(HeldItemView);

    HeldItemView View => (HeldItemView)_baseView!;

    static HoldComp? Hand => PlayerManager.Controller?.HoldComp;

    protected override Task OnOpen()
    {
        (View.giveHeldButton.Style.Display, View.changeHeldButton.Style.Display) = (Display.None, Display.None);
        View.heldItemButton.onPointerDown = static _ => Hand?.UseHoldItem(true);
        View.closeHeldButton.onPointerDown = _ => DestroyHoldItem(true);
        View.closeHeldButton.onPointerUp = _ => DestroyHoldItem(false);
        // OnClose has to take the same method off again, or the event would still reach a closed
        // panel.
        InputManager.InputEvent.Subscribe<bool>(InputEventId.DestroyHoldItem, DestroyHoldItem);
        DestroyHoldItem(false);
        return MuiUtil.ShowPicture(View.heldItemIconImage, MuiUtil.GetItemIcon(Hand?.Current?.PropId ?? 0));
    }

    protected override void OnClose() => InputManager.InputEvent.Unsubscribe<bool>(InputEventId.DestroyHoldItem, DestroyHoldItem);

    protected override void OnUpdate(float deltaTime)
    {
        // While the item is in use the time stands still but isn't lost.
        if (!_beingDestroyed || Hand is not { IsUsing: false } hand)
            return;
        _sumTime += deltaTime;
        View.closeBtnBarArcProgress.value = _sumTime / _maxTime;
        if (_sumTime <= _maxTime)
            return;
        // Lowered first, so one hold destroys one item until DestroyHoldItem(true) comes again.
        _beingDestroyed = false;
        hand.DestroyHold();
    }

    /// <summary>
    /// Press and release both start from zero, so short holds don't add up: twice 1.5 seconds
    /// throws nothing away.
    /// </summary>
    void DestroyHoldItem(bool isTrue)
    {
        (_beingDestroyed, _sumTime) = (isTrue, 0);
        View.closeBtnBarArcProgress.value = 0;
    }
}
