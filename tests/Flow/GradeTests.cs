using Engine.Assets;
using Engine.Drawing;
using Veyra.DeviceGrading;
using Veyra.Gameplay.Modules;
using Veyra.WorldScene;

namespace FlowTests;

public class GradeTests
{
    [Theory]
    [InlineData(16, 32000, "NVIDIA GeForce RTX 3060/PCIe/SSE2", EDeviceGrade.Perfect)]
    [InlineData(16, 8000, "NVIDIA GeForce RTX 3060/PCIe/SSE2", EDeviceGrade.High)]
    [InlineData(8, 16000, "Mesa Intel(R) UHD Graphics 620", EDeviceGrade.Medium)]
    [InlineData(32, 64000, "llvmpipe (LLVM 15.0.6, 256 bits)", EDeviceGrade.Low)]
    [InlineData(32, 64000, "a card that nobody knows", EDeviceGrade.Low)]
    [InlineData(1, 64000, "NVIDIA GeForce RTX 3060/PCIe/SSE2", EDeviceGrade.Lowest)]
    public void The_weakest_part_decides(int processors, long memory, string card, EDeviceGrade grade)
    {
        var config = AssetStore.Open("content", new ContentFolder(FlowContent.Build())).LoadNow("Update/DeviceGrading/PCDeviceGrading.asset").Get<DeviceGradingConfig>()!;
        Assert.Equal(grade, DeviceGradingManager.GetGrade(config, processors, memory, card));
    }

    /// How fast frames are without a card is measured with the engine's preset.
    [Fact]
    public void The_lowest_preset_is_the_one_for_machines_without_a_card()
    {
        var presets = AssetStore.Open("presets", new ContentFolder(FlowContent.Build())).LoadNow("Config/GameConfig/RendererSettingsCollectionPC.asset").Get<RendererSettingsCollection>()!;
        RenderQuality.ApplyRendererSettingsData(presets.lowPreset, PresetQuality.Low);
        Assert.Equal(Quality.Low, Graphics.Quality);
        RenderQuality.ApplyRendererSettingsData(presets.ultraPreset, PresetQuality.Ultra);
        Assert.True(Graphics.Quality.Detail > Quality.High.Detail && StreamingSceneManager.farDistance > presets.lowPreset.farDistance);
    }
}
