using Veyra.Framework.Manager;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// The way back alone. The screen below hears of it.
public sealed class BackFunctionPanel : UIPanel
{
    public override PanelEnum Name => PanelEnum.BackFunction;

    public override Type ViewType => typeof(BackFunctionView);

    protected override Task OnOpen()
    {
        ((BackFunctionView)_baseView!).backButton.onClick = static () => EventManager.SendEvent(EventId.PressCommonBackButton);
        return Task.CompletedTask;
    }
}
