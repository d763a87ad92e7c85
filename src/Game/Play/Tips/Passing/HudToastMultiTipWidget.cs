/*
 * Shows mission results, and sets the title group's visibility both ways because a later tip with
 * the same id reuses the widget.
 */
namespace Veyra.Play.Tips;

public sealed class HudToastMultiTipWidget : CommonTipWidget<SettlementTipInfo, HudToastMultiTipWidgetView>
{
    protected override void Fill(SettlementTipInfo info)
    {
        View.titleLabel.Text = info.title ?? "";
        View.titleGroup.IsShown = !string.IsNullOrEmpty(info.title);
        View.tipDetailLabel.Text = info.content ?? "";
    }
}
