namespace Veyra.Play.Social;

/// <summary>The tab of the career screen, which has only one page.</summary>
public sealed class CareerNavWidget : UIWidget<CareerNavWidgetView>
{
    public void SetNavInfo(string name)
    {
        View.navLabel.text = name;
        View.careerNavButton.SetSelectedClass(true);
    }
}
