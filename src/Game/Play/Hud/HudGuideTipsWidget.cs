/*
 * Shows a guide tip whose time on screen is kept by the base class. SetOperationGuide doesn't
 * start the motions, so PlayShowMotion has to be called as well.
 */
namespace Veyra.Play.Hud;

public sealed class HudGuideTipsWidget : HudGuideWidget<HudGuideTipsWidgetView>
{
    static readonly string[] motions = ["ShowGuideTipBg", "ShowGuideTipBodyText", "ShowGuideTipLine", "ShowGuideTipTitle"];

    public void PlayShowMotion()
    {
        foreach (var motion in motions)
            TryPlay(motion);
    }

    protected override void SetText(string content) => View.bodytextLabel.text = content;
}
