/*
 * Checks how hardware is mapped to a quality grade, and what applying a renderer preset does to
 * the engine. Both test methods build the content and load their configuration from it, so a
 * change of those assets can fail them while the code stays the same. Applying a preset writes
 * static state, which later code in the same process sees.
 */
using Engine.Assets;
using Engine.Drawing;
using Veyra.Play.Start.Update;

namespace FlowTests;

public class GradeTests
{
    const string Ryzen = "AMD Ryzen 7 5800X 8-Core Processor", GeForce = "NVIDIA GeForce RTX 3060/PCIe/SSE2",
        Nobody = "one that nobody knows";

    /// <summary>
    /// The first two rows differ only in memory: 8000 instead of 32000 lowers the grade from
    /// Perfect to High. An unknown card is Low if it reports no memory, but High with 6000.
    /// </summary>
    [Theory]
    [InlineData(Ryzen, 16, 32000, GeForce, 0, EDeviceGrade.Perfect)]
    [InlineData(Ryzen, 16, 8000, GeForce, 0, EDeviceGrade.High)]
    [InlineData("Intel(R) Core(TM) i5-8250U CPU @ 1.60GHz", 8, 16000, GeForce, 0, EDeviceGrade.Medium)]
    [InlineData(Ryzen, 16, 32000, "Mesa Intel(R) UHD Graphics 620 (KBL GT2)", 0, EDeviceGrade.Medium)]
    [InlineData(Ryzen, 32, 64000, "llvmpipe (LLVM 15.0.6, 256 bits)", 0, EDeviceGrade.Low)]
    [InlineData(Ryzen, 32, 64000, Nobody, 0, EDeviceGrade.Low)]
    [InlineData(Ryzen, 32, 64000, Nobody, 6000, EDeviceGrade.High)]
    [InlineData(Nobody, 32, 64000, GeForce, 0, EDeviceGrade.Medium)]
    [InlineData("Intel(R) Atom(TM) CPU N270 @ 1.60GHz", 2, 64000, GeForce, 0, EDeviceGrade.Lowest)]
    [InlineData(Ryzen, 1, 64000, GeForce, 0, EDeviceGrade.Lowest)]
    public void The_weakest_part_decides_the_grade_of_a_machine(
        string processor, int processors, long memory, string card, int cardMemory, EDeviceGrade grade)
    {
        var config = AssetStore.Open("content", new ContentFolder(FlowContent.Build()))
            .LoadNow("Update/DeviceGrading/PCDeviceGrading.asset").Get<DeviceGradingConfig>()!;
        Assert.Equal(grade, DeviceGradingManager.GetGrade(config, new Machine(processor, processors, 2400, memory, card, cardMemory)));
    }

    /// <summary>Frame times without a graphics card are measured with the engine's low preset, so the game's must be the same.</summary>
    [Theory]
    [InlineData("RendererSettingsCollectionPC")]
    [InlineData("RendererSettingsCollection")]
    public void The_lowest_preset_is_the_one_for_machines_without_a_card(string file)
    {
        var presets = AssetStore.Open("presets", new ContentFolder(FlowContent.Build())).LoadNow($"Config/GameConfig/{file}.asset")
            .Get<RendererSettingsCollection>()!;
        RenderQuality.ApplyRendererSettingsData(presets.lowPreset, PresetQuality.Low);
        Assert.Equal(Quality.Low, Graphics.Quality);
        // Overwrites the static values set by the low preset, so those must be checked before.
        // Ultra has to surpass the engine's High, not just differ from Low.
        RenderQuality.ApplyRendererSettingsData(presets.ultraPreset, PresetQuality.Ultra);
        Assert.True(Graphics.Quality.Detail > Quality.High.Detail && StreamingSceneManager.farDistance > presets.lowPreset.farDistance);
    }
}
