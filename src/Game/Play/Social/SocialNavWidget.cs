namespace Veyra.Play.Social;

/// <summary>Tab of the social screen with the number of followed players who are online.</summary>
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
