/*
 * Sets the picture preset and the frame limit, and keeps both in the preferences. OnInit reads
 * them back, with the machine's recommended preset and 60 frames as defaults, and sends them
 * through the same Apply methods that later changes use, so what is in effect is also what is
 * stored. The limit itself lives in the game loop, where GetFrameRate reads it.
 */
using Engine;
using Engine.Drawing;
using Veyra.DeviceGrading;
using Veyra.Framework.Core;
using Veyra.Framework.Manager;

namespace Veyra.Gameplay.Modules;

/// How good the picture is and how often it is made, as the player chose, or as suits his machine.
[StandIn("the rate of physics steps in vehicles")]
public sealed class DeviceQualitySettings : BaseManager<DeviceQualitySettings>
{
    /// <summary>
    /// Indexed by PresetQuality, so order and length must follow that enum: High takes the one
    /// named Fine, Ultra takes Quality.High.
    /// </summary>
    static readonly Quality[] presets =
    [
        Quality.Low,
        Quality.Medium,
        Quality.Medium with { Name = "Fine", ShadowMapSize = 4096, Detail = 1.5f },
        Quality.High,
    ];

    public static PresetQuality presetQuality { get; private set; }

    /// What suits this machine.
    public static PresetQuality Recommended => (PresetQuality)Math.Max((int)DeviceGradingManager.deviceGrade, 0);

    public static void ApplyPresetQuality(PresetQuality preset)
    {
        PlayerPrefsUtil.SetIntValue(PlayerPrefsUtil.PresetQuality, (int)preset);
        presetQuality = preset;
        Graphics.Quality = presets[(int)preset];
    }

    public static void ApplyFrameRate(FrameRate rate)
    {
        PlayerPrefsUtil.SetIntValue(PlayerPrefsUtil.FrameRate, (int)rate);
        // A negative rate becomes 0, which GetFrameRate reads as the highest.
        GameLoop.Current.FrameLimit = Math.Max((int)rate, 0);
    }

    /// Of the preset. All are made for 60 frames a second.
    public static FrameRate GetOriginalFrameRate() => FrameRate.High60;

    /// <summary>
    /// A limit between two choices counts as the upper one: 61 gives High90, 45 gives High60.
    /// </summary>
    public static FrameRate GetFrameRate() => GameLoop.Current.FrameLimit switch
    {
        <= 0 or > 90 => FrameRate.High120,
        > 60 => FrameRate.High90,
        > 30 => FrameRate.High60,
        _ => FrameRate.Low30,
    };

    public static bool IsFrameRateChanged(FrameRate rate) => rate != GetOriginalFrameRate();

    protected override Task OnInit()
    {
        var stored = PlayerPrefsUtil.GetIntValue(PlayerPrefsUtil.PresetQuality, (int)Recommended);
        // The stored number becomes an index into presets, so it is forced into range: 7 becomes
        // 3, which is Ultra.
        ApplyPresetQuality((PresetQuality)Math.Clamp(stored, 0, presets.Length - 1));
        ApplyFrameRate((FrameRate)PlayerPrefsUtil.GetIntValue(PlayerPrefsUtil.FrameRate, (int)GetOriginalFrameRate()));
        return Task.CompletedTask;
    }
}
