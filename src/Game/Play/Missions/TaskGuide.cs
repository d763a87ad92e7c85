using Veyra.Base.Authored;

namespace Veyra.Play.Missions;

/// <summary>Tells the players of a loot run what to do, in the words of its designers.</summary>
static class TaskGuide
{
    /// <summary>Returns the instructions for a loot run in their order. They may name an area.</summary>
    internal static async Task<string[]> Of(int dungeon)
    {
        var guide = await LoaderManager.LoadAssetAsync<SOCfgTaskGuideState>("Config/StateConfig/TaskGuideStateConfig.asset");
        var areas = await LoaderManager.LoadAssetAsync<SOCfgAreaData>("Config/AssetConfig/SO_AreaConfig.asset");
        return [.. (guide?.taskStateMaps ?? []).Where(map => map.ReturnTaskStateInfo(dungeon)).SelectMany(static map => map.taskStates)
            .Select(step => areas?.areaDataMap?.GetValueOrDefault(step.areaId) is { } area
                ? Phrase.Of(step.taskDescription.TrimStart('#'), Phrase.Of(area)) : step.taskDescription)];
    }
}
