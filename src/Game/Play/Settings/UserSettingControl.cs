using static Veyra.Config.ConfigEnum;

namespace Veyra.Play.Settings;

/// From 0 to 100; 50 is neither fast nor slow.
public sealed record UserSettingControl
{
    public int thirdPersonCameraSensitivity, thirdPersonCameraAimSensitivity, thirdPersonCameraDriveSensitivity;

    public static UserSettingControl Default() => new()
    {
        thirdPersonCameraSensitivity = UserSettingConfig.GetControlSettingDefaultValue(SettingType.ThirdCamSense),
        thirdPersonCameraAimSensitivity = UserSettingConfig.GetControlSettingDefaultValue(SettingType.CameraAimSense),
        thirdPersonCameraDriveSensitivity = UserSettingConfig.GetControlSettingDefaultValue(SettingType.CameraDriveSense),
    };
}
