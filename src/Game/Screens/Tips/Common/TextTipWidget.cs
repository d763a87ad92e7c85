/*
 * Shows a tip of text alone; a null text clears what an earlier tip with this id left.
 */
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

public sealed class TextTipWidget : CommonTipWidget<TextTipInfo>
{
    public override WidgetEnum Name => WidgetEnum.TextTipWidget;

    public override Type ViewType => typeof(TextTipWidgetView);

    protected override void Fill(TextTipInfo info) => ((TextTipWidgetView)_baseView!).tipLabelPro.value = info.tip ?? "";
}
