using Engine.Assets;
using Veyra.DeviceGrading;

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
}
