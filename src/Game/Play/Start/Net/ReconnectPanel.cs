namespace Veyra.Play.Start;

/// Stands over the city while the connection is lost.
public sealed class ReconnectPanel : UIPanel<ReconnectView>
{
    protected override Task OnShow()
    {
        TryPlay("ShowReconnecting");
        TryPlay("ReconnectingLoop");
        return Task.CompletedTask;
    }
}
