/*
 * Writes a caption and its value, both unchanged, into two labels.
 */
namespace Veyra.Play.Missions;

public sealed class MissionTipListItemTextWidget : UIWidget<MissionTipListItemTextWidgetView>
{
    public void Init(string title, string value)
    {
        View.titleLabelPro.value = title;
        View.valueLabelPro.value = value;
    }
}
