using Engine;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

[StandIn("the map over the whole screen")]
public static class MapPanel
{
    /// People have names and look somewhere; all else is a sign. Null when its files were not loaded before.
    public static ILegendWidget? CreateLegendWidget(MapLegendBase legendInfo) => legendInfo.sourceType is MapLegendType.Ped or MapLegendType.WantedPlayer
        ? UIManager.CreateWidgetSync<MapPlayerLegendWidget>()
        : UIManager.CreateWidgetSync<MapLegendWidget>();
}
