namespace Veyra.Play.Start;

/// The way to another server.
public sealed class ChooseSeverWidget : UIWidget<ChooseSeverWidgetView>
{
    protected override Task OnCreate()
    {
        View.chooseSeverButton.onClick = static () => UIManager.Open<ChooseServerPanel>().Forget();
        return Task.CompletedTask;
    }
}
