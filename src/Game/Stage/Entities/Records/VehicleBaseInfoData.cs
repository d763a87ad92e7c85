/*
 * Adds the configured type and the colours to a vehicle's basic data. The type isn't in the data
 * taken from the message here, but is looked up by VehicleBaseId after each update.
 */
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Stage.Entities;

public partial class VehicleBaseInfoData
{
    public ConfigEnum.VehicleType VehicleType { get; private set; }

    /// <summary>Colours with channels from 0 to 255.</summary>
    public List<Vector3> ColorList { get; } = [];

    partial void OnUpdated(VehicleBaseInfo message)
    {
        // An unknown ID is only logged, and VehicleType keeps its earlier value, which is the
        // default for a new record.
        if (ConfigLoader.VehicleBaseMap.TryGetValue(VehicleBaseId, out var row))
            VehicleType = row.vechicleType;
        else
            MLog.Error?.Log(LogModule.Vehicle + "VehicleBaseInfoData InitData Error ID: " + VehicleBaseId + "  @策划检查配置 Vehicle表中没有这个ID");
    }

    /// <summary>Replaces the colours. An empty list has no effect.</summary>
    void TryUpdateColorList(PBList<Protocol.IVector3> colors)
    {
        if (colors.Count == 0)
            return;
        ColorList.Clear();
        for (var i = 0; i < colors.Count; i++)
            ColorList.Add(new Vector3(colors[i].X, colors[i].Y, colors[i].Z));
    }

    /// <summary>
    /// Clears the colours here, because TryUpdateColorList ignores an empty list.
    /// </summary>
    partial void OnReset()
    {
        VehicleType = default;
        ColorList.Clear();
    }
}
