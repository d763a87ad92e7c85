using Engine.Drawing;
using Veyra.Base.Authored;
using Veyra.Config;

namespace Veyra.Play.Map;

/// <summary>The map of the building that the player is in.</summary>
public sealed partial class MapManager
{
    const int Outdoors = -1;

    public static int CurIndoorAreaId { get; private set; } = Outdoors;

    public static Texture? IndoorAreaTexture { get; private set; }

    public static async Task EnterIndoorArea(int areaId)
    {
        MLog.Info?.Log(LogModule.Map + "Enter indoor area: " + areaId);
        if (areaId == CurIndoorAreaId)
            return;
        CurIndoorAreaId = areaId;
        var picture = await LoadIndoorAreaMap(areaId);
        // The player may have left the building in the meantime.
        if (areaId != CurIndoorAreaId)
            return;
        IndoorAreaTexture = picture;
        EventManager.SendEvent(MapEvents.EnterIndoorArea);
    }

    /// <summary>Leaves a building. Ignored if the player has already entered the next one.</summary>
    public static void ExitIndoorArea(int areaId)
    {
        MLog.Info?.Log(LogModule.Map + "Exit indoor area: " + areaId);
        if (areaId != CurIndoorAreaId)
            return;
        CurIndoorAreaId = Outdoors;
        EventManager.SendEvent(MapEvents.ExitIndoorArea);
    }

    static async Task<Texture?> LoadIndoorAreaMap(int areaId)
    {
        if (ConfigLoader.IndoorMapMap.TryGetValue(areaId, out var map) && FlagData.IconDB.TryGetValue(map.icon, out var path))
            return await LoaderManager.LoadAssetAsync<Texture>(path);
        MLog.Error?.Log(LogModule.Map + "The id " + areaId + " is not exist in ConfigLoader.IndoorMapMap.");
        return null;
    }
}
