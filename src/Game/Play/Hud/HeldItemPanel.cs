using Engine.Interface;
using Veyra.Config;

namespace Veyra.Play.Hud;

/// <summary>Shows the object in the player's hand and the keys to use, change or destroy it. Destroying takes a long press.</summary>
public sealed class HeldItemPanel : UIPanel<HeldItemView>
{
    /// <summary>Seconds for which the key must be held to destroy the object.</summary>
    const float MaxTime = 2;

    /// <summary>Seconds after which the panel no longer explains its keys for an object.</summary>
    const float Lesson = 12;

    /// <summary>Seconds for which the player could read the explanation since the start of the game, by kind of object.</summary>
    static readonly Dictionary<int, float> read = [];

    /// <summary>Hints for the keys; empty on touch screens.</summary>
    KeyHint[] hints = [];

    bool beingDestroyed;
    float sumTime;
    int shown;

    static HoldComp? Hand => PlayerManager.Controller?.HoldComp;

    protected override Task OnOpen()
    {
        View.giveHeldButton.IsShown = false;
        View.changeHeldButton.onClick = static () => InputManager.InputEvent.SendEvent(InputEventId.OpenWeaponWheel);
        View.heldItemButton.onPointerDown = static _ => Use(true);
        View.heldItemButton.onPointerUp = static _ => Use(false);
        // The finger that throws also turns the view.
        if (Define.platformType != EPlatformType.Standalone)
            View.heldItemButton.On<PointerMoveEvent>(ControlPanel.Look);
        View.closeHeldButton.onPointerDown = _ => DestroyHoldItem(true);
        View.closeHeldButton.onPointerUp = _ => DestroyHoldItem(false);
        ListenInput<bool>(InputEventId.DestroyHoldItem, DestroyHoldItem);
        DestroyHoldItem(false);
        if (Define.platformType == EPlatformType.Standalone)
            hints = [new(View.closeHeldButton, InputManager.PlayerControls.HoldUi.DestroyHoldItem),
                new(View.changeHeldButton, InputManager.PlayerControls.UIOperation.OpenWeaponWheel)];
        return Show(Hand?.Current?.PropId ?? 0);
    }

    protected override void OnUpdate(float deltaTime)
    {
        if (Hand?.Current is { PropId: var held } && held != shown)
            Show(held).Forget();
        var time = read.GetValueOrDefault(shown);
        if (time <= Lesson && !InputManager.IsOff && !CutSceneManager.IsPlaying && !UIManager.HasFullScreen())
            read[shown] = time + deltaTime;
        // On touch screens the words are the buttons.
        RootElement!.SetClass("known", time > Lesson && Define.platformType == EPlatformType.Standalone);
        if (!beingDestroyed || Hand is not { IsUsing: false } hand)
            return;
        sumTime += deltaTime;
        View.closeBtnBarArcProgress.value = sumTime / MaxTime;
        if (sumTime <= MaxTime)
            return;
        beingDestroyed = false;
        hand.DestroyHold();
    }

    protected override void OnClear() => Array.ForEach(hints, static hint => hint.Clear());

    /// <summary>Sends the same event as the mouse button that uses the object.</summary>
    static void Use(bool isPressed) => InputManager.InputEvent.SendEvent(InputEventId.UseHoldItem, isPressed);

    Task Show(int held)
    {
        shown = held;
        View.useHeldLabelPro.value = Thrown.IsThrowable(held) ? "#扔出" : UseWords.Of(held);
        return MuiUtil.ShowPicture(View.heldItemIconImage, MuiUtil.GetItemIcon(held));
    }

    void DestroyHoldItem(bool isTrue)
    {
        beingDestroyed = isTrue;
        sumTime = 0;
        View.closeBtnBarArcProgress.value = 0;
    }
}
