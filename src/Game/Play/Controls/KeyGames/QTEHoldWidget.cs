/*
 * Reports when the button or key goes down and up to the HoldOperation, and sets the ring from
 * QteHoldProgress events. The widget does not time the hold itself.
 */
using Engine.Interface;

namespace Veyra.Play.Controls;

/// <summary>Shows the key game in which the player holds a key until a ring is full.</summary>
public sealed class QTEHoldWidget : UIWidget<QTEHoldWidgetView>
{
    KeyPrompt prompt = new();

    /// <summary>
    /// Looked up again at each use; null without a living player, and then presses and releases
    /// have no effect on the game.
    /// </summary>
    static HoldOperation? Operation => PlayerManager.Controller.Alive()?.PlayerNewInteractComp.Operation<HoldOperation>();

    protected override Task OnCreate()
    {
        View.holdButton.On<PointerDownEvent>(_ => Press());
        View.holdButton.On<PointerUpEvent>(_ => Release());
        ListenInput(InputEventId.QteDown, Press);
        ListenInput(InputEventId.QteUp, Release);
        Listen(InteractionEvents.QteHoldProgress, progress => View.holdArcProgress.value = progress);
        Listen(InteractionEvents.GameWon, () => TryPlay("CompleteQTEHoldWidget"));
        Listen(InteractionEvents.QteFinish, StopListening);
        View.holdArcProgress.value = 0;
        // A key that is already held counts as pressed.
        if (InputManager.PlayerControls.QTE.Down.IsPressed)
            Operation?.OnPointerDown();
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        if (prompt.Update(deltaTime))
            TryPlay("EmphasizeQTEHoldWidget");
    }

    void Press()
    {
        // Until Release, the prompt stays silent however long the key is held; after it, the half
        // second counts from zero.
        prompt.Press();
        TryStop("EmphasizeQTEHoldWidget");
        Operation?.OnPointerDown();
    }

    void Release()
    {
        prompt.Release();
        Operation?.OnPointerUp();
    }
}
