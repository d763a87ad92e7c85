using Engine.Drawing;
using Veyra.Play.Start.Update;

namespace Veyra.Play.Settings;

/// How good the picture is and how often it is made, as the player chose, or as suits his machine.
public sealed class DeviceQualitySettings : BaseManager<DeviceQualitySettings>
{
    readonly ThermalAdaptiveManager heat = new(new DesktopThermalReadings());

    public static PresetQuality presetQuality => Define.presetQuality;

    /// What suits this machine.
    public static PresetQuality Recommended => (PresetQuality)Math.Max((int)DeviceGradingManager.deviceGrade, 0);

    public static void ApplyPresetQuality(PresetQuality preset)
    {
        PlayerPrefsUtil.SetIntValue(PlayerPrefsUtil.PresetQuality, (int)preset);
        Define.presetQuality = preset;
        var before = Graphics.Quality;
        RenderQuality.CheckRenderQuality(preset);
        if (!Graphics.Quality.SharesShadersWith(before) && ShaderVariantCollectionManager.isWarmup)
            ShaderVariantCollectionManager.StartWarmup().Forget();
        if (PlayerManager.Controller is { IsDrivingCarAsDriver: true })
            SetOnCarPhysicsFrameRate();
        else
            ApplyPhysicsFrameRate(FrameRatePhysics.Low25);
    }

    /// Another display may show it later, so it is kept as it was chosen.
    public static void ApplyFrameRate(FrameRate rate)
    {
        PlayerPrefsUtil.SetIntValue(PlayerPrefsUtil.FrameRate, (int)rate);
        RenderQuality.ApplyFrameRate(DeviceFrameRateDetector.GetClosestSupportedFrameRate(rate));
    }

    public static void ApplyPhysicsFrameRate(FrameRatePhysics rate) => RenderQuality.ApplyPhysicsFrameRate(rate);

    /// At the wheel things happen faster.
    public static void SetOnCarPhysicsFrameRate() =>
        ApplyPhysicsFrameRate(presetQuality < PresetQuality.High ? FrameRatePhysics.Low25 : FrameRatePhysics.High50);

    /// Of the preset.
    public static FrameRate GetOriginalFrameRate() => RenderQuality.GetOriginalFrameRate(presetQuality);

    public static FrameRate GetFrameRate() => RenderQuality.GetFrameRate();

    public static FrameRate GetPlayerSetFrameRate() =>
        (FrameRate)PlayerPrefsUtil.GetIntValue(PlayerPrefsUtil.FrameRate, (int)GetOriginalFrameRate());

    public static bool IsFrameRateChanged(FrameRate rate) =>
        rate != DeviceFrameRateDetector.GetClosestSupportedFrameRate(GetOriginalFrameRate());

    protected override void OnUpdate(float deltaTime) => heat.Update();

    protected override async Task OnInit()
    {
        await RenderQuality.OnInit();
        var stored = PlayerPrefsUtil.GetIntValue(PlayerPrefsUtil.PresetQuality, (int)Recommended);
        ApplyPresetQuality((PresetQuality)Math.Clamp(stored, (int)PresetQuality.Low, (int)PresetQuality.Ultra));
        ApplyFrameRate(GetPlayerSetFrameRate());
    }
}
