/*
 * Shows a plain text; a null text clears that of the previous tip.
 */
namespace Veyra.Play.Tips;

public sealed class TextTipWidget : CommonTipWidget<TextTipInfo, TextTipWidgetView>
{
    protected override void Fill(TextTipInfo info) => View.tipLabelPro.value = info.tip ?? "";
}
