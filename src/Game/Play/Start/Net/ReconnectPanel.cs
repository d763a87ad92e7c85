namespace Veyra.Play.Start;

/// <summary>Shown over the game while the connection is lost.</summary>
public sealed class ReconnectPanel : UIPanel<ReconnectView>
{
    protected override Task OnShow()
    {
        TryPlay("ShowReconnecting");
        TryPlay("ReconnectingLoop");
        return Task.CompletedTask;
    }
}
