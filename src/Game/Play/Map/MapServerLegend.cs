using Veyra.Protocol;

namespace Veyra.Play.Map;

/// <summary>Mark that the server has set, at a place or on an entity.</summary>
public sealed class MapServerLegend : MapLegendBase
{
    public ulong entityId;

    public void RefreshServerInfo(MapTagProto tagInfo)
    {
        sourceType = MapLegendType.Server;
        id = tagInfo.TagUnique;
        LoadIconCfg(tagInfo.IconType);
        bindEntity = tagInfo.TagType == TagType.Entity;
        entityId = bindEntity ? tagInfo.EntityId : 0;
        // For distant entities only the server knows the position.
        position = tagInfo.Pos.ToVec3();
        RefreshEntityWorldPos();
    }

    public override void RefreshEntityWorldPos()
    {
        if (bindEntity && NetEntityManager.TryQueryGameObject(entityId, out var entity))
            position = entity.Transform.Position;
    }

    public override void Clear()
    {
        base.Clear();
        entityId = 0;
    }
}
