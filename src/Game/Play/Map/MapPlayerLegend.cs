namespace Veyra.Play.Map;

/// The player himself, whatever number the server gives him after a lost connection.
public sealed class MapPlayerLegend : MapLegendBase
{
    public override void RefreshEntityWorldPos() => position = PlayerManager.PlayerTransform.Alive()?.Position ?? position;
}
