/*
 * Holds one set of renderer values for each quality preset and picks one by preset; a value other
 * than low, high or ultra gets the medium set.
 */
using Engine.Assets;

namespace Veyra.Play.Settings;

/// <summary>The settings of each quality preset.</summary>
public sealed class RendererSettingsCollection : DataAsset
{
    public RendererSettingsData lowPreset = new(), mediumPreset = new(), highPreset = new(), ultraPreset = new();

    public RendererSettingsData GetPresetByQuality(PresetQuality quality) => quality switch
    {
        PresetQuality.Low => lowPreset,
        PresetQuality.High => highPreset,
        PresetQuality.Ultra => ultraPreset,
        _ => mediumPreset,
    };
}
