/*
 * Shows a guide text in its own view, with the timing inherited from HudGuideWidget.
 */
namespace Veyra.Gameplay.Modules.UI;

public sealed class HudGuideTipsWidget : HudGuideWidget
{
    static readonly string[] motions = ["ShowGuideTipBg", "ShowGuideTipBodyText", "ShowGuideTipLine", "ShowGuideTipTitle"];

    public override Type ViewType => typeof(HudGuideTipsWidgetView);

    /// <summary>
    /// Starts the four motions in one go without waiting for any. SetOperationGuide doesn't call
    /// this, so whoever sets the text starts them too.
    /// </summary>
    public void PlayShowMotion()
    {
        foreach (var motion in motions)
            TryPlay(motion);
    }

    protected override void SetText(string content) => ((HudGuideTipsWidgetView)_baseView!).bodytextLabel.text = content;
}
