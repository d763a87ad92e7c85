using Engine.Assets;
using Veyra.Config;

namespace Veyra.Base.Authored;

/// <summary>Finds authored content by its GUID.</summary>
public static class EditorConfigManager
{
    const string EditorsheetinfoPath = "Config/EditorSheetInfoCofig/EditorSheetInfo.asset";

    static readonly Dictionary<string, string> configPathMap = [];

    /// <summary>Reads the table of GUIDs. If a GUID appears twice, its first entry is used.</summary>
    public static async Task Init()
    {
        if (await LoaderManager.LoadAssetAsync<EditorSheetInfoConfig>(EditorsheetinfoPath) is not { } sheet)
            return;
        foreach (var item in sheet.SheetInfo)
            if (!configPathMap.TryAdd(item.Guid, item.Path))
                MLog.Error?.Log(LogModule.Config + "EditorConfigManager.Init: 重复的Guid:" + item.Guid);
    }

    /// <summary>
    /// Returns null for an unknown GUID. Missions are also found by their file name, so a new one needs no entry in the table.
    /// </summary>
    public static string? GetPathByGuid(string? guid) => string.IsNullOrEmpty(guid) ? null : configPathMap.GetValueOrDefault(guid)
        ?? ($"Missions/{guid}.asset" is var path && LoaderManager.ContainsKey(path) ? path : null);

    public static async Task<T?> LoadConfig<T>(string? guid) where T : DataAsset =>
        GetPathByGuid(guid) is { } path ? await LoaderManager.LoadAssetAsync<T>(path) : null;

    /// <summary>Loads the list of units placed in a scene. For Scene/Docks.asset, it is SceneInfo/Docks/SceneUnit/Unit.asset.</summary>
    public static async Task<SceneCharacterItem?> GetSceneAllUnitByScene(Scene scene) => GetPathByGuid(scene.Guid) is { } path
        ? await LoaderManager.LoadAssetAsync<SceneCharacterItem>(Path.ChangeExtension(path, null).Replace("/Scene/", "/SceneInfo/")
            + "/SceneUnit/Unit.asset") : null;
}
