using Engine.Drawing;

namespace Veyra.Play.Settings;

/// <summary>Applies a quality preset to the renderer and to the streaming of the city.</summary>
public static class RenderQuality
{
    const string ConfigPath = "Config/GameConfig/RendererSettingsCollection.asset",
        ConfigPathPc = "Config/GameConfig/RendererSettingsCollectionPC.asset";

    /// <summary>The settings of all presets. If their file is missing, all presets have the same defaults.</summary>
    public static RendererSettingsCollection RendererSettingsCollection { get; private set; } = new();

    /// <summary>The quality of the last preset, before <see cref="ThermalAdaptiveManager"/> reduces it.</summary>
    internal static Quality? Applied { get; private set; }

    /// <summary>The player's limit in frames per second; 0 for no limit.</summary>
    internal static int m_currentFrameRate { get; private set; }

    /// <summary>True if a preset was applied since <see cref="ThermalAdaptiveManager"/> last adjusted the quality.</summary>
    internal static bool m_needRefresh { get; set; }

    internal static async Task OnInit()
    {
        var path = Define.platformType == EPlatformType.Standalone ? ConfigPathPc : ConfigPath;
        RendererSettingsCollection = await LoaderManager.LoadAssetAsync<RendererSettingsCollection>(path) ?? new();
    }

    public static void CheckRenderQuality(PresetQuality preset) =>
        ApplyRendererSettingsData(RendererSettingsCollection.GetPresetByQuality(preset), preset);

    public static void ApplyRendererSettingsData(RendererSettingsData data, PresetQuality preset)
    {
        m_needRefresh = true;
        Graphics.Quality = Applied = new Quality(preset.ToString())
        {
            RenderScale = data.scaleRender,
            ShadowMapSize = data.shadowResolution,
            ShadowTaps = data.shadowSoftShadows ? 4 : 1,
            ShadowDistance = data.shadowDistance,
            Detail = data.lodBias,
            Closest = data.closestDetail,
            Particles = data.qualityParticle / 100f,
            Glow = data.enableBloom,
            Mirrors = data.enableMirrors,
            Ripples = data.enableRipples,
            CrispShadows = data.crispShadowCount,
            Probes = data.enableReflectionProbes,
            SmoothEdges = data.antialiasingMode != AntialiasingMode.None,
        };
        StreamingSceneManager.farDistance = data.farDistance;
        StreamingSceneManager.shadowRadiusSqr = MathF.Pow(data.shadowDistance * 1.875f, 2);
        StreamingSceneManager.lodGroupTimeStrength = data.lodGroupTimeStrength;
        StreamingSceneManager.updateOnlyMaxHLodLayer = data.updateOnlyMaxHLodLayer;
        StreamingSceneManager.isUpdateLodContent = data.isUpdateLodContent;
        StreamingSceneManager.openShadowRender = data.openShadowRender;
        StreamingSceneManager.maxBlockCountToGC = data.maxBlockCountToGC;
    }

    /// <summary>Returns the frame rate nearest to the current limit; the highest if there is no limit.</summary>
    public static FrameRate GetFrameRate() => GameLoop.Current.FrameLimit switch
    {
        <= 0 or > 105 => FrameRate.High120,
        > 75 => FrameRate.High90,
        > 45 => FrameRate.High60,
        _ => FrameRate.Low30,
    };

    public static FrameRate GetOriginalFrameRate(PresetQuality preset) =>
        RendererSettingsCollection.GetPresetByQuality(preset).targetFrameRate;

    internal static void ApplyFrameRate(FrameRate rate) => GameLoop.Current.FrameLimit = m_currentFrameRate = Math.Max((int)rate, 0);

    internal static void ApplyPhysicsFrameRate(FrameRatePhysics rate) => Time.StepLength = 1f / (int)rate;
}
