using Engine.Assets;
using Veyra.Config;

namespace Veyra.Base.Authored;

/// Finds authored content by its GUID.
public static class EditorConfigManager
{
    const string EditorsheetinfoPath = "Config/EditorSheetInfoCofig/EditorSheetInfo.asset";

    static readonly Dictionary<string, string> configPathMap = [];

    /// Of two entries for a GUID the first counts.
    public static async Task Init()
    {
        if (await LoaderManager.LoadAssetAsync<EditorSheetInfoConfig>(EditorsheetinfoPath) is not { } sheet)
            return;
        foreach (var item in sheet.SheetInfo)
            if (!configPathMap.TryAdd(item.Guid, item.Path))
                MLog.Error?.Log(LogModule.Config + "EditorConfigManager.Init: 重复的Guid:" + item.Guid);
    }

    /// Null for one that nobody knows. Missions lie where their GUID says, so that one that is new is found, too.
    public static string? GetPathByGuid(string? guid) => string.IsNullOrEmpty(guid) ? null : configPathMap.GetValueOrDefault(guid)
        ?? ($"Missions/{guid}.asset" is var path && LoaderManager.ContainsKey(path) ? path : null);

    public static async Task<T?> LoadConfig<T>(string? guid) where T : DataAsset =>
        GetPathByGuid(guid) is { } path ? await LoaderManager.LoadAssetAsync<T>(path) : null;

    /// What is placed in a scene: of Scene/Docks.asset it lies in SceneInfo/Docks/SceneUnit/Unit.asset.
    public static async Task<SceneCharacterItem?> GetSceneAllUnitByScene(Scene scene) => GetPathByGuid(scene.Guid) is { } path
        ? await LoaderManager.LoadAssetAsync<SceneCharacterItem>(Path.ChangeExtension(path, null).Replace("/Scene/", "/SceneInfo/")
            + "/SceneUnit/Unit.asset") : null;
}
