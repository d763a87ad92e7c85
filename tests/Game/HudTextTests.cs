/*
 * Checks texts of the HUD whose form depends on the language: shortened sums of money and
 * remaining times. Say picks the language, loads a small table and turns the text into its final
 * words.
 */
using Veyra.Protocol;

namespace GameTests;

public class HudTextTests
{
    [Theory]
    [InlineData(50_000_000, "50,000,000", "50,000,000", "50,000,000")]
    [InlineData(120_000_000, "12000万", "12000萬", "120M")]
    [InlineData(100_001_000, "10000.1万", "10000.1萬", "100M")]
    [InlineData(123_456_789, "12345.67万", "12345.67萬", "123.45M")]
    public void Large_sums_are_shortened_as_usual_in_each_language(float money, string simplified, string traditional, string english)
    {
        // The argument is made before Say sets the language, so it can't depend on that language
        // yet.
        Assert.Equal(simplified, Say(EGameLanguage.SimplifiedChinese, MuiUtil.GetMoneySimplifiedString(money)));
        Assert.Equal(traditional, Say(EGameLanguage.TraditionalChinese, MuiUtil.GetMoneySimplifiedString(money)));
        Assert.Equal(english, Say(EGameLanguage.English, MuiUtil.GetMoneySimplifiedString(money)));
    }

    [Fact]
    public async Task Remaining_times_follow_the_servers_clock()
    {
        _ = new GameLoop(new ManualClock());
        await DayTimeManager.CreateInstance();
        DayTimeManager.ProcessNetData(new TimeInfo { NowDayTime = 6 * 3600, TimeRatio = 24 },
            DateTimeOffset.UtcNow.ToUnixTimeMilliseconds());
        Assert.Equal(6, DayTimeManager.Hour, 0.01f);
        var now = DayTimeManager.GetServerTimeSeconds();
        // 90,062 = 86,400 + 3,600 + 62 seconds. The spare 62 keep the result stable while the test
        // runs.
        Assert.Equal("1天1小时", Say(EGameLanguage.SimplifiedChinese, DayTimeManager.GetLastTimeDHString(now + 90_062)));
        Assert.Equal("1 d 1 h", Say(EGameLanguage.English, DayTimeManager.GetLastTimeDHString(now + 90_062)));
        Assert.Equal("", DayTimeManager.GetLastTimeDHString(now));
    }

    /// <summary>Returns the text in the given language, from the few translations that are built into the program.</summary>
    static string Say(EGameLanguage language, string text)
    {
        PlayerPrefsUtil.SetIntValue(PlayerPrefsUtil.Language, (int)language);
        // The column for zh-CN is empty, and the key itself is then shown.
        LocalizationManager.Begin("key,zh-CN,zh-TW,en-US\n{0}万,,{0}萬,{1}M\n{0}天{1}小时,,{0}天{1}小時,{0} d {1} h");
        return LocalizationManager.GetString(text);
    }
}
