using Engine;
using Veyra.Gameplay.Modules.BigWorld;
using Veyra.Gameplay.Modules.UI;
using Veyra.NetModule;

namespace GameTests;

public class HudTextTests
{
    [Theory]
    [InlineData(50_000_000, "50,000,000")]
    [InlineData(120_000_000, "12000万")]
    [InlineData(100_001_000, "10000.1万")]
    [InlineData(123_456_789, "12345.67万")]
    public void Great_sums_are_told_in_ten_thousands(float money, string text) => Assert.Equal(text, MuiUtil.GetMoneySimplifiedString(money));

    [Fact]
    public async Task The_clock_goes_by_the_server_and_tells_how_long_it_still_is()
    {
        _ = new GameLoop(new ManualClock());
        await DayTimeManager.CreateInstance();
        DayTimeManager.ProcessNetData(new TimeInfo { NowDayTime = 6 * 3600, TimeRatio = 24 }, DateTimeOffset.UtcNow.ToUnixTimeMilliseconds());
        Assert.Equal(6, DayTimeManager.Hour, 0.01f);
        var now = DayTimeManager.GetServerTimeSeconds();
        Assert.Equal("1天1小时", DayTimeManager.GetLastTimeDHString(now + 90_062));
        Assert.Equal("", DayTimeManager.GetLastTimeDHString(now));
    }
}
