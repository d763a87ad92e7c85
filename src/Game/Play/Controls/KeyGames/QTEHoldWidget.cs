using Engine.Interface;

namespace Veyra.Play.Controls;

/// A long press fills the ring.
public sealed class QTEHoldWidget : UIWidget<QTEHoldWidgetView>
{
    static HoldOperation? Operation => PlayerManager.Controller.Alive()?.PlayerNewInteractComp.Operation<HoldOperation>();

    protected override Task OnCreate()
    {
        View.holdButton.On<PointerDownEvent>(static _ => Operation?.OnPointerDown());
        View.holdButton.On<PointerUpEvent>(static _ => Operation?.OnPointerUp());
        ListenInput(InputEventId.QteDown, static () => Operation?.OnPointerDown());
        ListenInput(InputEventId.QteUp, static () => Operation?.OnPointerUp());
        Listen(InteractionEvents.QteHoldProgress, progress => View.holdArcProgress.value = progress);
        Listen(InteractionEvents.QteFinish, StopListening);
        View.holdArcProgress.value = 0;
        // Who holds the key already needn't press it anew.
        if (InputManager.PlayerControls.QTE.Down.IsPressed)
            Operation?.OnPointerDown();
        return Task.CompletedTask;
    }
}
