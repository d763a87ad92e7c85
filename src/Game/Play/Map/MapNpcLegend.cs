using Veyra.Config;

namespace Veyra.Play.Map;

/// A character that fights the player.
public sealed class MapNpcLegend : MapLegendBase
{
    /// Metres above the player.
    public float verticalDistance;

    public void SetNpcInfo(ulong entityId)
    {
        id = entityId;
        bindEntity = true;
        LoadIconCfg(ConfigLoader.UICfg!.npcLegendIconId);
        RefreshEntityWorldPos();
    }

    /// Who is dead or gone leaves the map at once.
    public override void RefreshEntityWorldPos()
    {
        if (!DataManager.TryQuery(id, out NpcData? npc) || npc.BaseStatus is { IsDead: true } || npc.Transform is not { } place)
        {
            MapManager.LegendControl.RemoveLegend(this);
            return;
        }
        position = place.Position;
        verticalDistance = position.Y - (PlayerManager.PlayerTransform?.Position.Y ?? position.Y);
    }

    public override void Clear()
    {
        base.Clear();
        verticalDistance = 0;
    }
}
