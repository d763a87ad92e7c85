/*
 * Turns interface and scene events into table lookups: Screen matches a panel's name, Scene a
 * number, and both pass the row's music and sounds to Play. The scene's track is remembered even
 * while panels play their own. When the last panel with its own music closes or hides, Screen
 * brings that track back.
 */
using Veyra.Config;

namespace Veyra.Play.Start;

/// <summary>
/// Plays the music and sounds of screens and scenes, as listed in two tables. If several rows match, only the first one counts.
/// </summary>
public sealed class Audio2dManager : BaseManager<Audio2dManager>
{
    /// <summary>Loading screens. While one of them is open, closing a screen doesn't bring back the scene's music.</summary>
    static readonly PanelEnum[] loading = [PanelEnum.Loading, PanelEnum.LoadingGameMode, PanelEnum.LoadingNew];

    /// <summary>Open screens with music of their own.</summary>
    readonly List<string> musicPanels = [];
    /// <summary>
    /// Empty if the last matching row names no music. Play then leaves the current track running,
    /// but the last music panel to close passes this empty name on.
    /// </summary>
    string sceneMusic = "";

    protected override Task OnInit()
    {
        Listen(InterfaceEvents.OpenPanelAudio, name => Screen(ConfigEnum.Trigger2dAudioEvent.OpenUi, name));
        Listen(InterfaceEvents.ShowPanelAudio, name => Screen(ConfigEnum.Trigger2dAudioEvent.ShowUi, name));
        Listen(InterfaceEvents.ClosePanelAudio, name => Screen(ConfigEnum.Trigger2dAudioEvent.CloseUi, name));
        Listen(InterfaceEvents.HidePanelAudio, name => Screen(ConfigEnum.Trigger2dAudioEvent.HideUi, name));
        Listen(StartEvents.EnterCityScene, () => Scene(ConfigEnum.Trigger2dAudioEvent.EnterCityScene));
        Listen(StartEvents.EnterHouseScene, () => Scene(ConfigEnum.Trigger2dAudioEvent.EnterHouse));
        Listen(StartEvents.EnterGarageScene, () => Scene(ConfigEnum.Trigger2dAudioEvent.EnterGarage));
        Listen(StartEvents.EnterDungeonScene, dungeon => Scene(ConfigEnum.Trigger2dAudioEvent.EnterDungeonScene, dungeon));
        Listen(MatchEvents.ShowGameResult, isWin => Scene(ConfigEnum.Trigger2dAudioEvent.DungeonResult, isWin ? 1 : 0));
        Listen(MatchEvents.PlayDungeonAudio, dungeon =>
        {
            foreach (var row in ConfigLoader.Dungeon2dAudioMap.Values)
                if (row.intValue1 == dungeon)
                {
                    sceneMusic = row.musicName ?? "";
                    Play(row.musicName, row.audioEventName);
                    return;
                }
        });
        return Task.CompletedTask;
    }

    void Screen(ConfigEnum.Trigger2dAudioEvent trigger, string panel)
    {
        // Remove runs only on closing or hiding, and is false for a panel that isn't listed, so
        // closing such a panel doesn't restart the scene's track.
        if (trigger is ConfigEnum.Trigger2dAudioEvent.CloseUi or ConfigEnum.Trigger2dAudioEvent.HideUi
            && musicPanels.Remove(panel) && musicPanels.Count == 0
            && !Array.Exists(loading, static name => UIManager.TryGetPanel<UIPanel>(name, out _)))
            AudioManager.PlayMusic(sceneMusic);
        // Searched after the restore, so music in a row for closing replaces the scene's.
        foreach (var row in ConfigLoader.Trigger2dAudioMap.Values)
            if (row.triggerType == trigger && row.stringValue1 == panel)
            {
                // A panel whose track is already current isn't added, since closing it has nothing
                // to undo.
                if (!string.IsNullOrEmpty(row.musicName) && row.musicName != AudioManager.CurrentMusic)
                    musicPanels.Add(panel);
                Play(row.musicName, row.audioEventName);
                return;
            }
    }

    /// <summary>
    /// Triggers without a number look for rows with intValue1 0. For a match result, 1 finds the
    /// row for a win and 0 the one for a loss.
    /// </summary>
    void Scene(ConfigEnum.Trigger2dAudioEvent trigger, int value = 0)
    {
        foreach (var row in ConfigLoader.Trigger2dAudioMap.Values)
            if (row.triggerType == trigger && row.intValue1 == value)
            {
                sceneMusic = row.musicName ?? "";
                Play(row.musicName, row.audioEventName);
                return;
            }
    }

    static void Play(string? music, List<string>? sounds)
    {
        // A row without music keeps the current track, but its sounds still play.
        if (!string.IsNullOrEmpty(music))
            AudioManager.PlayMusic(music);
        foreach (var sound in sounds ?? [])
            AudioManager.Play2DAudio(sound);
    }
}
