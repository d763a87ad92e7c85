using Engine.Drawing;
using Veyra.Play.Start.Update;

namespace Veyra.Play.Settings;

/// <summary>Applies the graphics quality and the frame rate that the player chose, or the ones recommended for this device.</summary>
public sealed class DeviceQualitySettings : BaseManager<DeviceQualitySettings>
{
    readonly ThermalAdaptiveManager heat = new(new DesktopThermalReadings());

    public static PresetQuality presetQuality => Define.presetQuality;

    /// <summary>The preset recommended for this device.</summary>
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

    /// <summary>Applies a frame rate. Stores it as chosen, even if this display can't show it, since another one may.</summary>
    public static void ApplyFrameRate(FrameRate rate)
    {
        PlayerPrefsUtil.SetIntValue(PlayerPrefsUtil.FrameRate, (int)rate);
        RenderQuality.ApplyFrameRate(DeviceFrameRateDetector.GetClosestSupportedFrameRate(rate));
    }

    public static void ApplyPhysicsFrameRate(FrameRatePhysics rate) => RenderQuality.ApplyPhysicsFrameRate(rate);

    /// <summary>Sets the physics rate for driving, which is higher if the preset allows.</summary>
    public static void SetOnCarPhysicsFrameRate() =>
        ApplyPhysicsFrameRate(presetQuality < PresetQuality.High ? FrameRatePhysics.Low25 : FrameRatePhysics.High50);

    /// <summary>Returns the frame rate that belongs to the preset.</summary>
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
