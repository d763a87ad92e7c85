using Xunit;

namespace PicturesTests;

public sealed class VolumesByHand : ByHand
{
    [Fact]
    public void A_silenced_sound_comes_back_as_loud_as_it_was()
    {
        WaitFor(UIManager.Open<SettingPanel>());
        Click(Wait(() => UIManager.RootView.Find("btn-audio")));
        var sign = Wait(() => UIManager.RootView.Find("gp-bgmVolumeIconCon"));
        Wait(() => sign.Box.Width > 0 ? sign : null);
        Click(sign);
        Assert.Equal(0, AudioManager.GetVolume(VolumeType.Background));
        Assert.Contains("\"bgmVolume\":0", Preferences.GetString("UserSetting"));
        Click(sign);
        Assert.Equal(100, AudioManager.GetVolume(VolumeType.Background));
        Assert.Contains("\"bgmVolume\":100", Preferences.GetString("UserSetting"));
    }
}
