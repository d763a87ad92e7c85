using Veyra.Config;

namespace Veyra.Play.Matches;

/// How one comes into a loot run, and flies out of it.
static class RunFilms
{
    /// Then he reads what it is all about.
    internal static async Task ShowWayIn(int dungeon)
    {
        if (!ConfigLoader.DungeonMap.TryGetValue(dungeon, out var game) || !GameLevels.IsLootRun(dungeon))
            return;
        await Play(game.timeLinePath);
        if (SceneManager.DungeonId == dungeon && TouchGoldManager.Rules is { } rules)
            (await UIManager.Open<MissionTargetBannerPanel>())?.Show(game, rules);
    }

    /// <summary>The helicopter has left with the player: behind the pages that follow, its pad is empty.</summary>
    internal static async Task ShowWayOut()
    {
        await Play(ConfigLoader.DungeonMap.GetValueOrDefault(SceneManager.DungeonId)?.exitTimeLinePath);
        Scene.FindByName("Helicopter")?.IsActive = false;
    }

    static Task Play(string? template) => PlayerManager.PlayerTransform != null && !string.IsNullOrEmpty(template)
        && ConfigLoader.CutSceneMap.Values.FirstOrDefault(film => film.prefab == template) is { } found ? CutSceneManager.Play(found.id) : Task.CompletedTask;
}
