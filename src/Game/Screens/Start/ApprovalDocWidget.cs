using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// The small print of the title.
public sealed class ApprovalDocWidget : UIWidget
{
    public override WidgetEnum Name => WidgetEnum.ApprovalDocWidget;

    public override Type ViewType => typeof(ApprovalDocWidgetView);
}
