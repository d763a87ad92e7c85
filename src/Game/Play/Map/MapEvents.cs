/*
 * Declares the events that connect the map's data with its displays and controls. MapLegendControl
 * sends the two legend events from OnLateUpdate, so many changes in one frame lead to one event of
 * each kind.
 */
using Veyra.Protocol;

namespace Veyra.Play.Map;

public static class MapEvents
{
    public static readonly Event MapLoaded = new("MapLoaded");
    public static readonly Event UpdateLegendsInfo = new("UpdateLegendsInfo");
    public static readonly Event UpdateHudLegendsInfo = new("UpdateHudLegendsInfo");
    public static readonly Event<WorldWantedInfo> UpdateWantedPlayerLegend = new("UpdateWantedPlayerLegend");
    public static readonly Event<ILegendWidget> MapClickNewLegend = new("MapClickNewLegend");
    /// <summary>
    /// Carries the type, the index counted from 0, and whether an arrow was used; a click on the
    /// row itself sends false.
    /// </summary>
    public static readonly Event<int, int, bool> MapSelectType = new("MapSelectType");
    public static readonly Event<float> ChangeMiniMapScale = new("ChangeMiniMapScale");
    public static readonly Event UpdateCustomNavPath = new("UpdateNavigationPath");
    public static readonly Event UpdateMissionNavPath = new("UpdateMissionNavPath");
    public static readonly Event CancelMissionDestination = new("CancelMissionDestination");
    public static readonly Event EnterIndoorArea = new("EnterIndoorArea");
    public static readonly Event ExitIndoorArea = new("ExitIndoorArea");
}
