using Veyra.Config;
using static Veyra.Config.ConfigEnum;

namespace Veyra.Play.Map;

/// One thing that maps show.
public class MapLegendBase
{
    public MapLegendType sourceType;
    public ulong id;
    public Vector3 position;

    /// Its place is that of an entity, frame by frame.
    public bool bindEntity;
    public MapIcon? iconCfg;

    /// Of a place that has one of its own.
    public string name = "";

    /// <summary>Why nothing can be done there now. Maps show such a place in grey.</summary>
    public string closedReason = "";

    /// Lower ones come first among those of a type.
    public int sortOrder;

    /// Stays at the map's rim when it is further away.
    public bool isEdgeDisplay;

    public bool IsEdgeDisplay => isEdgeDisplay || iconCfg?.edgeDisplay == true;

    /// Of an area, of which the large map has only the name.
    public bool IsArea => iconCfg is { legendCfg: 0 };

    public DisplayType Display => iconCfg == null ? DisplayType.MapDisplay : (DisplayType)iconCfg.displayType;

    /// <summary>False for kinds that are hidden while the player has a job.</summary>
    public bool IsOnMaps => iconCfg is { displayType: 1 or 3 } icon
        && !(WorldMissionManager.IsInWorldMission && ConfigLoader.WorldQuestcfg?.hideMapLengendTypeIds.Contains(icon.legendType) == true);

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
        id = (ulong)legendInfo.id;
        sortOrder = legendInfo.sortOrder;
        position = legendInfo.position;
        name = legendInfo.name;
        bindEntity = false;
        iconCfg = null;
        LoadIconCfg(legendInfo.icon);
    }

    public virtual void RefreshEntityWorldPos()
    {
        if (bindEntity && NetEntityManager.TryQueryGameObject(id, out var entity))
            position = entity.Transform.Position;
    }

    public virtual void Clear()
    {
        iconCfg = null;
        sourceType = MapLegendType.Static;
        id = 0;
        name = closedReason = "";
        isEdgeDisplay = false;
        position = default;
        bindEntity = false;
    }
}
