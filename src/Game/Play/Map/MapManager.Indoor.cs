using Engine.Drawing;
using Veyra.Base.Authored;
using Veyra.Config;

namespace Veyra.Play.Map;

/// The house that the player is in, as far as it has a map of its own.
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
        // He may have left meanwhile.
        if (areaId != CurIndoorAreaId)
            return;
        IndoorAreaTexture = picture;
        EventManager.SendEvent(MapEvents.EnterIndoorArea);
    }

    /// He may have entered the next one before.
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
