namespace Veyra.Play.Phone.Jobs;

/// A heading, and what is said under it.
public sealed class JobDescriptionWidget : UIWidget<JobDescriptionWidgetView>
{
    public void SetData(string title, string description)
    {
        View.desciptionTitleLabel.Text = title;
        View.detailsLabel.Text = description;
    }
}
