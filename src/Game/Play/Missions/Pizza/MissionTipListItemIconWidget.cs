/*
 * Puts a title and a value into the two labels of its view.
 */
namespace Veyra.Play.Missions;

public sealed class MissionTipListItemIconWidget : UIWidget<MissionTipListItemIconWidgetView>
{
    public void Init(string title, string value)
    {
        View.titleLabelPro.value = title;
        View.valueLabelPro.value = value;
    }
}
