namespace Veyra.Play.Social;

/// The only page so far.
public sealed class CareerNavWidget : UIWidget<CareerNavWidgetView>
{
    public void SetNavInfo(string name)
    {
        View.navLabel.text = name;
        View.careerNavButton.SetSelectedClass(true);
    }
}
