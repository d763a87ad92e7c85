using static Veyra.Config.ConfigEnum;

namespace Veyra.Play.Settings;

/// <summary>Speeds at which the camera turns, from 0 to 100. 50 is the normal speed.</summary>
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
