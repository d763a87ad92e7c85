/*
 * Builds the rows of the controls page: camera sensitivities, touch and gyroscope, and the list of
 * keys. Sections yields factories, so a widget is created only when its factory runs, but the
 * stored values are read as soon as the factories are made. Changes go straight to the preferences
 * or to GyroscopeInputManager, while the key rows only display their configuration.
 */
using Veyra.Config;

namespace Veyra.Play.Settings;

public sealed class SettingControlCreateHelper : BaseSettingCreate
{
    private protected override IEnumerable<(string, IEnumerable<Func<Task<UIWidget?>>>)> Sections =>
    [
        (Define.platformType == EPlatformType.Mobile ? "#镜头" : "#电脑镜头灵敏度",
        [
            Sense("#第三人称镜头灵敏度", PlayerPrefsUtil.ThirdCameraNormalSense),
            Sense("#瞄准镜头灵敏度", PlayerPrefsUtil.ThirdCameraAimSense),
            Sense("#驾驶镜头灵敏度", PlayerPrefsUtil.ThirdCameraDriveSense),
        ]),
        ("#触屏",
        [
            Choice("#触屏操作", ["#关闭", "#开启"], PlayerPrefsUtil.GetIntValue(PlayerPrefsUtil.TouchControls, 0),
                static index => PlayerPrefsUtil.SetIntValue(PlayerPrefsUtil.TouchControls, index)),
            .. Define.platformType == EPlatformType.Mobile ? TouchRows : [],
        ]),
        ("#按键设置", ConfigLoader.WinKeyCodeConfigMap.Values.Select(static row => ShowKey(row.desc, row.keyCode))),
    ];

    /// <summary>
    /// Rows that only mobile devices get. The spread in Sections enumerates them at once, so the
    /// check for the control panel below is made when the page is built.
    /// </summary>
    static IEnumerable<Func<Task<UIWidget?>>> TouchRows
    {
        get
        {
            var gyroscope = GyroscopeInputManager.Instance;
            // The index is cast to and from GyroscopeState, so the options must keep the order of
            // its values.
            yield return IfItTurns(Choice("#陀螺仪", ["#关闭", "#总是开启", "#瞄准开启"], (int)gyroscope.CurrentState,
                index => gyroscope.SetGyroscopeState((GyroscopeState)index)));
            // KeepSpeed serves both the drag and its end, so the value is stored at each step.
            yield return IfItTurns(Slider("#陀螺仪灵敏度", PlayerPrefsUtil.GetIntValue(PlayerPrefsUtil.GyroscopeSensitivity, 100), 1, 600,
                KeepSpeed, KeepSpeed));
            // The layout editor needs the buttons, which exist only while a game is running.
            if (UIManager.TryGetPanel<ControlPanel>(PanelEnum.Control, out _))
                yield return static async () => await UIManager.CreateWidget<SettingLayoutWidget>();

            static void KeepSpeed(int value) => PlayerPrefsUtil.SetIntValue(PlayerPrefsUtil.GyroscopeSensitivity, value);
        }
    }

    /// <summary>Disables a row if the device has no gyroscope.</summary>
    static Func<Task<UIWidget?>> IfItTurns(Func<Task<UIWidget?>> make) => async () =>
    {
        var row = await make();
        // A widget that couldn't be created is passed on as null, with nothing to disable.
        if (row?.RootElement is { } root)
            root.IsEnabled = GyroscopeInputManager.IsSupported;
        return row;
    };

    /// <summary>Creates the slider of a sensitivity. It only stores the value, which the camera reads whenever it turns.</summary>
    static Func<Task<UIWidget?>> Sense(string label, string preference)
    {
        // Without a stored value, the slider starts at 50 in a range from 1 to 100.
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
