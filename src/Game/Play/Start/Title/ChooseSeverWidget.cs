namespace Veyra.Play.Start;

/// <summary>Button that opens the list of servers.</summary>
public sealed class ChooseSeverWidget : UIWidget<ChooseSeverWidgetView>
{
    protected override Task OnCreate()
    {
        View.chooseSeverButton.onClick = static () => UIManager.Open<ChooseServerPanel>().Forget();
        return Task.CompletedTask;
    }
}
