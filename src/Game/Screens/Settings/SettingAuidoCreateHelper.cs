/*
 * Builds the audio page: one slider for the master volume, from 0 to 100, starting at the volume
 * now in force. While it is dragged the volume is only previewed.
 */
using Veyra.Framework.UI;
using Veyra.Gameplay.Modules.UserSettings;

namespace Veyra.Gameplay.Modules.UI;

public sealed class SettingAuidoCreateHelper : BaseSettingCreate
{
    private protected override IEnumerable<(string, IEnumerable<Func<Task<UIWidget?>>>)> Sections =>
    [
        ("#音效",
        [
            Slider("#主音量", UserSettingManager.AudioControl.GetMasterMusicVolume(), 0, 100, UserSettingManager.AudioControl.PreviewMasterMusicVolume, OnMasterMusicVolumeValueChangedEnd),
        ]),
    ];

    /// <summary>
    /// Apply is given no value, so the last one goes in through the preview first; Save comes after
    /// both.
    /// </summary>
    static void OnMasterMusicVolumeValueChangedEnd(int value)
    {
        UserSettingManager.AudioControl.PreviewMasterMusicVolume(value);
        UserSettingManager.AudioControl.ApplyMasterMusicVolume();
        UserSettingManager.Save();
    }
}
