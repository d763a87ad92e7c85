namespace Veyra.Play.Map;

/// <summary>Mark of the player himself. It doesn't use his entity id, which can change after a reconnect.</summary>
public sealed class MapPlayerLegend : MapLegendBase
{
    public override void RefreshEntityWorldPos() => position = PlayerManager.PlayerTransform.Alive()?.Position ?? position;
}
