namespace Veyra.Play.Tips;

/// The way back alone. The screen below hears of it.
public sealed class BackFunctionPanel : UIPanel<BackFunctionView>
{
    public override bool GoBack() => false;

    protected override Task OnOpen()
    {
        View.backButton.onClick = static () => EventManager.SendEvent(TipEvents.PressCommonBackButton);
        return Task.CompletedTask;
    }
}
