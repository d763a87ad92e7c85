/*
 * Turns the data of a preset into the picture quality and the streaming of the city, and sets the
 * frame limit and the physics step. OnInit loads the collection for the platform; before that, or
 * when it can't be loaded, a newly made collection answers. CheckRenderQuality looks up a preset
 * and hands its data to ApplyRendererSettingsData, which writes static settings, so the last call
 * holds for the whole game.
 */
using Engine;
using Engine.Drawing;
using Veyra.Framework.Core;
using Veyra.Framework.Manager;
using Veyra.WorldScene;

namespace Veyra.Gameplay.Modules;

/// Brings a preset into effect, for the whole picture and for the city around the player.
public static class RenderQuality
{
    const string m_configPath = "Config/GameConfig/RendererSettingsCollection.asset", m_configPath_PC = "Config/GameConfig/RendererSettingsCollectionPC.asset";

    /// Without its file all presets are alike.
    public static RendererSettingsCollection RendererSettingsCollection { get; private set; } = new();

    internal static async Task OnInit()
    {
        var path = Define.platformType == EPlatformType.Standalone ? m_configPath_PC : m_configPath;
        RendererSettingsCollection = await LoaderManager.LoadAssetAsync<RendererSettingsCollection>(path) ?? new();
    }

    public static void CheckRenderQuality(PresetQuality preset) => ApplyRendererSettingsData(RendererSettingsCollection.GetPresetByQuality(preset), preset);

    public static void ApplyRendererSettingsData(RendererSettingsData data, PresetQuality preset)
    {
        // Built whole and assigned once, so nothing is left over from the preset before. Particles
        // are given in hundredths: 50 becomes 0.5.
        Graphics.Quality = new Quality(preset.ToString())
        {
            RenderScale = data.scaleRender,
            ShadowMapSize = data.shadowResolution,
            ShadowTaps = data.shadowSoftShadows ? 4 : 1,
            ShadowDistance = data.shadowDistance,
            Detail = data.lodBias,
            Particles = data.qualityParticle / 100f,
            SmoothEdges = data.antialiasingMode != AntialiasingMode.None,
        };
        StreamingSceneManager.farDistance = data.farDistance;
        // Kept squared, as its name says, so that it can be compared with squared distances
        // without a root. A shadow distance of 80 gives a radius of 150 and so 22500 here.
        StreamingSceneManager.shadowRadiusSqr = MathF.Pow(data.shadowDistance * 1.875f, 2);
        StreamingSceneManager.lodGroupTimeStrength = data.lodGroupTimeStrength;
        StreamingSceneManager.updateOnlyMaxHLodLayer = data.updateOnlyMaxHLodLayer;
        StreamingSceneManager.isUpdateLodContent = data.isUpdateLodContent;
        StreamingSceneManager.openShadowRender = data.openShadowRender;
        StreamingSceneManager.maxBlockCountToGC = data.maxBlockCountToGC;
    }

    /// Without a limit, the highest.
    public static FrameRate GetFrameRate() => GameLoop.Current.FrameLimit switch
    {
        <= 0 or > 105 => FrameRate.High120,
        > 75 => FrameRate.High90,
        > 45 => FrameRate.High60,
        _ => FrameRate.Low30,
    };

    /// <summary>
    /// Differs by preset, whereas the method of this name in DeviceQualitySettings gives 60 for
    /// all.
    /// </summary>
    public static FrameRate GetOriginalFrameRate(PresetQuality preset) => RendererSettingsCollection.GetPresetByQuality(preset).targetFrameRate;

    /// <summary>
    /// Unlike DeviceQualitySettings.ApplyFrameRate, this writes nothing to the preferences.
    /// </summary>
    internal static void ApplyFrameRate(FrameRate rate) => GameLoop.Current.FrameLimit = Math.Max((int)rate, 0);

    /// <summary>
    /// The enum's number is steps a second: 50 gives a step of 0.02. It must be above zero, as zero
    /// would make the step infinite.
    /// </summary>
    internal static void ApplyPhysicsFrameRate(FrameRatePhysics rate) => Time.StepLength = 1f / (int)rate;
}
