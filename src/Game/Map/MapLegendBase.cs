using Engine;
using Veyra.Gameplay.Config;
using Veyra.Gameplay.Modules.BigWorld;
using Veyra.MLogRuntime;
using static Veyra.Gameplay.Config.ConfigEnum;

namespace Veyra.Gameplay.Modules.UI;

/// One thing that maps show.
public class MapLegendBase
{
    public MapLegendType sourceType;
    public ulong id;
    public Vector3 position;

    /// Its place is that of an entity, frame by frame.
    public bool bindEntity;
    public MapIcon? iconCfg;

    /// Lower ones come first among those of a type.
    public int sortOrder;

    /// Stays at the map's rim when it is further away.
    public bool isEdgeDisplay;

    public bool IsEdgeDisplay => isEdgeDisplay || iconCfg?.edgeDisplay == true;

    public DisplayType Display => iconCfg == null ? DisplayType.MapDisplay : (DisplayType)iconCfg.displayType;

    public bool IsHudLegend() => iconCfg != null && Display is DisplayType.HudDisplay or DisplayType.BothDisplay;

    /// The first icon stays.
    public void LoadIconCfg(int iconId)
    {
        if (iconCfg == null)
            SetIconCfg(iconId);
    }

    public void SetIconCfg(int iconId)
    {
        iconCfg = ConfigLoader.MapIconMap.GetValueOrDefault(iconId);
        if (iconCfg == null)
            MLog.Error?.Log(LogModule.Map + "Get MapIconCfg failed, iconId: " + iconId + ".");
    }

    public void SetStaticInfo(StaticLocation legendInfo)
    {
        (id, sortOrder, position, bindEntity, iconCfg) = ((ulong)legendInfo.id, legendInfo.sortOrder, legendInfo.position, false, null);
        LoadIconCfg(legendInfo.icon);
    }

    public virtual void RefreshEntityWorldPos()
    {
        if (bindEntity && NetEntityManager.TryQueryGameObject(id, out var entity))
            position = entity.Transform.Position;
    }

    public virtual void Clear() => (iconCfg, sourceType, id, position, bindEntity) = (null, MapLegendType.Static, 0, default, false);
}
