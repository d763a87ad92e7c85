using Veyra.Base.Authored;
using Veyra.Protocol;

namespace Veyra.Play.Missions;

/// What is placed in the level in which he plays.
public static class LevelManager
{
    public static LevelTriggerInfoNtf? LevelTriggerInfo { get; private set; }

    /// Those of the last level that could be loaded.
    public static IReadOnlyList<SceneUnitInstance> CurrentLevelSceneUnitInstances { get; private set; } = [];

    public static void RefreshData(LevelTriggerInfoNtf news)
    {
        var own = new LevelTriggerInfoNtf();
        own.CloneFrom(news);
        LevelTriggerInfo = own;
        Load().Forget();
    }

    /// When another level has come meanwhile, that one counts.
    public static async Task Load()
    {
        var level = LevelTriggerInfo;
        if (await EditorConfigManager.LoadConfig<Veyra.Base.Authored.Scene>(level?.TriggerGroupGuid) is { } scene
            && await EditorConfigManager.GetSceneAllUnitByScene(scene) is { } placed && level == LevelTriggerInfo)
            CurrentLevelSceneUnitInstances = placed.unitlist;
    }
}
