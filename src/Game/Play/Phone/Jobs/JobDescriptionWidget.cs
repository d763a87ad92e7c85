/*
 * Puts a heading and a text into two labels; JobHuntDetailPanel creates one for each section of a
 * job.
 */
namespace Veyra.Play.Phone.Jobs;

/// <summary>A paragraph with a heading.</summary>
public sealed class JobDescriptionWidget : UIWidget<JobDescriptionWidgetView>
{
    public void SetData(string title, string description)
    {
        View.desciptionTitleLabel.Text = title;
        View.detailsLabel.Text = description;
    }
}
