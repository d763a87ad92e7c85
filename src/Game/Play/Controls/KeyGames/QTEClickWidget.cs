namespace Veyra.Play.Controls;

/// So many presses.
public sealed class QTEClickWidget : UIWidget<QTEClickWidgetView>
{
    protected override Task OnCreate()
    {
        View.clickButton.onClick += OnClick;
        ListenInput(InputEventId.QteClick, OnClick);
        Listen(InteractionEvents.QteFinish, StopListening);
        return Task.CompletedTask;
    }

    void OnClick()
    {
        TryPlay("PressQTE");
        AudioManager.PlayClickButtonSound();
        PlayerManager.Controller.Alive()?.PlayerNewInteractComp.Operation<SequenceClicksOperation>().Click();
    }
}
