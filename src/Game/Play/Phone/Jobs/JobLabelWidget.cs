/*
 * Shows one tag of a job, passed through LocalizationManager.Mark.
 */
namespace Veyra.Play.Phone.Jobs;

public sealed class JobLabelWidget : UIWidget<JobLabelWidgetView>
{
    public void SetData(string tagName) => View.labelLabel.Text = LocalizationManager.Mark(tagName);
}
