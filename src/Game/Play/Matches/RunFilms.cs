using Veyra.Config;

namespace Veyra.Play.Matches;

/// <summary>Plays the cut scenes at the start and the end of a loot run.</summary>
static class RunFilms
{
    /// <summary>Plays the arrival, and then shows the goals of the run.</summary>
    internal static async Task ShowWayIn(int dungeon)
    {
        if (!ConfigLoader.DungeonMap.TryGetValue(dungeon, out var game) || !GameLevels.IsLootRun(dungeon))
            return;
        await Play(game.timeLinePath);
        if (SceneManager.DungeonId == dungeon && TouchGoldManager.Rules is { } rules
            && await UIManager.Open<MissionTargetBannerPanel>() is { } banner)
            await banner.Show(game, rules);
    }

    /// <summary>
    /// Plays the departure by helicopter. Afterwards the helicopter is hidden, because it would be visible behind the results.
    /// </summary>
    internal static async Task ShowWayOut()
    {
        await Play(ConfigLoader.DungeonMap.GetValueOrDefault(SceneManager.DungeonId)?.exitTimeLinePath);
        Scene.FindByName("Helicopter")?.IsActive = false;
    }

    static Task Play(string? template)
    {
        var film = PlayerManager.PlayerTransform != null && !string.IsNullOrEmpty(template)
            ? ConfigLoader.CutSceneMap.Values.FirstOrDefault(row => row.prefab == template) : null;
        return film == null ? Task.CompletedTask : CutSceneManager.Play(film.id);
    }
}
