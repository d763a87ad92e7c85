using Veyra.Config;

namespace Veyra.Play.Map;

/// <summary>Mark of a character that fights the player.</summary>
public sealed class MapNpcLegend : MapLegendBase
{
    /// <summary>Height above the player in metres; negative if the character is below.</summary>
    public float verticalDistance;

    public void SetNpcInfo(ulong entityId)
    {
        id = entityId;
        bindEntity = true;
        LoadIconCfg(ConfigLoader.UICfg!.npcLegendIconId);
        RefreshEntityWorldPos();
    }

    /// <summary>Updates the position. Removes the mark if the character is dead or gone.</summary>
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
