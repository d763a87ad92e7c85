/*
 * Keeps another player's name, place and direction for both maps. SetPedInfo takes over who he is,
 * and RefreshEntityWorldPos reads place and direction from the entity with that id, so the id has
 * to be set first.
 */
using Engine;
using Veyra.Gameplay.Modules.BigWorld;

namespace Veyra.Gameplay.Modules.UI;

/// Another player.
public sealed class MapPedLegend : MapLegendBase
{
    public string pedName = "";

    /// In degrees, clockwise on the unturned map.
    public float rotation;

    public void SetPedInfo(PlayerData player)
    {
        (sourceType, id, bindEntity, pedName) = (MapLegendType.Ped, player.EntityId, true, player.Name);
        LoadIconCfg(Config.ConfigLoader.UICfg!.pedLegendIconId);
        RefreshEntityWorldPos();
    }

    public override void RefreshEntityWorldPos()
    {
        // Without an entity of this id the last place and rotation stay.
        if (!NetEntityManager.TryQueryGameObject(id, out var entity))
            return;
        position = entity.Transform.Position;
        rotation = entity.Transform.WorldAngles.Y + 180;
    }

    public override void Clear()
    {
        base.Clear();
        pedName = "";
    }
}
