using Veyra.Base.Authored;
using Veyra.Protocol;

namespace Veyra.Play.Missions;

/// <summary>Holds the objects that are placed in the present level.</summary>
public static class LevelManager
{
    public static LevelTriggerInfoNtf? LevelTriggerInfo { get; private set; }

    /// <summary>The objects of the last level that was loaded.</summary>
    public static IReadOnlyList<SceneUnitInstance> CurrentLevelSceneUnitInstances { get; private set; } = [];

    public static void RefreshData(LevelTriggerInfoNtf news)
    {
        var own = new LevelTriggerInfoNtf();
        own.CloneFrom(news);
        LevelTriggerInfo = own;
        Load().Forget();
    }

    /// <summary>Loads the objects of the level. If another level is set in the meantime, the result is ignored.</summary>
    public static async Task Load()
    {
        var level = LevelTriggerInfo;
        if (await EditorConfigManager.LoadConfig<Veyra.Base.Authored.Scene>(level?.TriggerGroupGuid) is { } scene
            && await EditorConfigManager.GetSceneAllUnitByScene(scene) is { } placed && level == LevelTriggerInfo)
            CurrentLevelSceneUnitInstances = placed.unitlist;
    }
}
