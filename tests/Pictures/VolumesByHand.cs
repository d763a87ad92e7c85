/*
 * Clicks the music icon in the settings twice and checks after each click that AudioManager and
 * the stored UserSetting agree, first on 0, then on 100.
 */
using Xunit;

namespace PicturesTests;

public sealed class VolumesByHand : ByHand
{
    [Fact]
    public void A_muted_volume_returns_to_its_old_value()
    {
        WaitFor(UIManager.Open<SettingPanel>());
        Click(Wait(() => UIManager.RootView.Find("btn-audio")));
        var sign = Wait(() => UIManager.RootView.Find("gp-bgmVolumeIconCon"));
        // Finding the icon isn't enough: the click waits until layout has given it a width.
        Wait(() => sign.Box.Width > 0 ? sign : null);
        Click(sign);
        Assert.Equal(0, AudioManager.GetVolume(VolumeType.Background));
        Assert.Contains("\"bgmVolume\":0", Preferences.GetString("UserSetting"));
        Click(sign);
        Assert.Equal(100, AudioManager.GetVolume(VolumeType.Background));
        Assert.Contains("\"bgmVolume\":100", Preferences.GetString("UserSetting"));
    }
}
