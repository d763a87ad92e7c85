using Engine.Interface;

namespace Veyra.Play.Tips;

public sealed class HudToastMultiTipWidget : CommonTipWidget<SettlementTipInfo, HudToastMultiTipWidgetView>
{
    protected override void Fill(SettlementTipInfo info)
    {
        View.titleLabel.Text = info.title ?? "";
        View.titleGroup.Style.Display = string.IsNullOrEmpty(info.title) ? Display.None : Display.Flex;
        View.tipDetailLabel.Text = info.content ?? "";
    }
}
