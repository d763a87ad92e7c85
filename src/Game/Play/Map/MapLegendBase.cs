using Veyra.Config;
using static Veyra.Config.ConfigEnum;

namespace Veyra.Play.Map;

/// <summary>Something that is marked on the maps.</summary>
public class MapLegendBase
{
    public MapLegendType sourceType;
    public ulong id;
    public Vector3 position;

    /// <summary>Whether the position follows an entity.</summary>
    public bool bindEntity;
    public MapIcon? iconCfg;

    /// <summary>Name of the place; empty if it has no name of its own.</summary>
    public string name = "";

    /// <summary>Reason why the place can't be used now; empty if it can. Maps show places with a reason in grey.</summary>
    public string closedReason = "";

    /// <summary>Order among marks of the same type, the lowest first.</summary>
    public int sortOrder;

    /// <summary>Whether the mark stays at the edge of the minimap when it is too far away.</summary>
    public bool isEdgeDisplay;

    public bool IsEdgeDisplay => isEdgeDisplay || iconCfg?.edgeDisplay == true;

    /// <summary>Whether this is an area. The large map only shows its name.</summary>
    public bool IsArea => iconCfg is { legendCfg: 0 };

    public DisplayType Display => iconCfg == null ? DisplayType.MapDisplay : (DisplayType)iconCfg.displayType;

    /// <summary>Whether the maps show this mark now. Some kinds are hidden while the player has a job.</summary>
    public bool IsOnMaps => iconCfg is { displayType: 1 or 3 } icon
        && !(WorldMissionManager.IsInWorldMission && ConfigLoader.WorldQuestcfg?.hideMapLengendTypeIds.Contains(icon.legendType) == true);

    public bool IsHudLegend() => iconCfg != null && Display is DisplayType.HudDisplay or DisplayType.BothDisplay;

    /// <summary>Sets the icon, unless there is one already.</summary>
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
