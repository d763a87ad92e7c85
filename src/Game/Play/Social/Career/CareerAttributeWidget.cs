/*
 * Init sets the name, the description and the bar from the skill's config row; an unknown id
 * leaves only the click handler.
 */
using Veyra.Config;

namespace Veyra.Play.Social;

/// <summary>Shows one of the player's skills. A click explains its use.</summary>
public sealed class CareerAttributeWidget : UIWidget<CareerAttributeWidgetView>
{
    public void Init(int id, double value, Action<CareerAttributeWidget> onClick)
    {
        View.careerAttributeButton.onClick = () =>
        {
            // Runs first, because CareerPanel hides the description opened last, which can be this
            // one.
            onClick(this);
            View.attributeDetailConGroup.IsShown = true;
        };
        HideDetail();
        if (!ConfigLoader.GrowthAttributeMap.TryGetValue(id, out var row))
            return;
        View.attributeNameLabel.text = row.name;
        View.attributeDetailLabel.text = row.desc;
        SegmentedBar.Fill(View.attributeBarGroup, (float)(value / row.max));
    }

    public void HideDetail() => View.attributeDetailConGroup.IsShown = false;
}
