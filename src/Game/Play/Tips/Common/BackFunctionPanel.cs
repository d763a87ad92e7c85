namespace Veyra.Play.Tips;

/// <summary>A back button without a title. The screen below listens to <see cref="TipEvents.PressCommonBackButton"/>.</summary>
public sealed class BackFunctionPanel : UIPanel<BackFunctionView>
{
    public override bool GoBack() => false;

    protected override Task OnOpen()
    {
        View.backButton.onClick = static () => EventManager.SendEvent(TipEvents.PressCommonBackButton);
        return Task.CompletedTask;
    }
}
