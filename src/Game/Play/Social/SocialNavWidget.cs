namespace Veyra.Play.Social;

/// How many of them are there.
public sealed class SocialNavWidget : UIWidget<SocialNavWidgetView>
{
    public void UpdateCount(int count) => View.relationshipCountLabelPro.value = $"{count}";

    protected override Task OnCreate()
    {
        UpdateCount(0);
        View.socialNavButton.SetSelectedClass(true);
        return Task.CompletedTask;
    }
}
