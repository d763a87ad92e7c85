/*
 * Holds the sensitivities that are stored as JSON, and creates their defaults from the designers'
 * table. Records are compared by value, so settings no longer count as changed once the player
 * moves each value back.
 */
using static Veyra.Config.ConfigEnum;

namespace Veyra.Play.Settings;

/// <summary>The stored sensitivities of the camera, from 0 to 100. See <see cref="UserControlSettingControl.CalcSensitivity"/>.</summary>
public sealed record UserSettingControl
{
    public int thirdPersonCameraSensitivity, thirdPersonCameraAimSensitivity, thirdPersonCameraDriveSensitivity;

    /// <summary>
    /// Used if the stored settings are missing, unreadable or of another version.
    /// </summary>
    public static UserSettingControl Default() => new()
    {
        thirdPersonCameraSensitivity = UserSettingConfig.GetControlSettingDefaultValue(SettingType.ThirdCamSense),
        thirdPersonCameraAimSensitivity = UserSettingConfig.GetControlSettingDefaultValue(SettingType.CameraAimSense),
        thirdPersonCameraDriveSensitivity = UserSettingConfig.GetControlSettingDefaultValue(SettingType.CameraDriveSense),
    };
}
