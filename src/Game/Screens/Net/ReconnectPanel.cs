using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// Stands over the city while the connection is lost.
public sealed class ReconnectPanel : UIPanel
{
    public override PanelEnum Name => PanelEnum.Reconnect;

    public override Type ViewType => typeof(ReconnectView);

    protected override Task OnShow()
    {
        TryPlay("ShowReconnecting");
        TryPlay("ReconnectingLoop");
        return Task.CompletedTask;
    }
}
