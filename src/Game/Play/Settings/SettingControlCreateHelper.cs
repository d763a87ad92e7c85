using Veyra.Config;

namespace Veyra.Play.Settings;

[StandIn("the gyroscope")]
public sealed class SettingControlCreateHelper : BaseSettingCreate
{
    private protected override IEnumerable<(string, IEnumerable<Func<Task<UIWidget?>>>)> Sections =>
    [
        ("#电脑镜头灵敏度",
        [
            Sense("#第三人称镜头灵敏度", PlayerPrefsUtil.ThirdCameraNormalSense),
            Sense("#瞄准镜头灵敏度", PlayerPrefsUtil.ThirdCameraAimSense),
            Sense("#驾驶镜头灵敏度", PlayerPrefsUtil.ThirdCameraDriveSense),
        ]),
        ("#触屏",
        [
            Choice("#触屏操作", ["#关闭", "#开启"], PlayerPrefsUtil.GetIntValue(PlayerPrefsUtil.TouchControls, 0),
                static index => PlayerPrefsUtil.SetIntValue(PlayerPrefsUtil.TouchControls, index)),
            .. CanPlaceButtons ? [static async () => await UIManager.CreateWidget<SettingLayoutWidget>()] : Array.Empty<Func<Task<UIWidget?>>>(),
        ]),
        ("#按键设置", ConfigLoader.WinKeyCodeConfigMap.Values.Select(static row => ShowKey(row.desc, row.keyCode))),
    ];

    /// Only in play there are any.
    static bool CanPlaceButtons => Define.platformType == EPlatformType.Mobile && UIManager.TryGetPanel<ControlPanel>(PanelEnum.Control, out _);

    /// The camera reads it whenever it turns.
    static Func<Task<UIWidget?>> Sense(string label, string preference)
    {
        return Slider(label, PlayerPrefsUtil.GetIntValue(preference, 50), 1, 100, Keep, Keep);

        void Keep(int value) => PlayerPrefsUtil.SetIntValue(preference, value);
    }

    static Func<Task<UIWidget?>> ShowKey(string description, string key) => async () =>
    {
        var row = await UIManager.CreateWidget<SettingsKeySwitchWidget>();
        row?.Init(description, key);
        return row;
    };
}
