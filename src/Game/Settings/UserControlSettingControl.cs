/*
 * Keeps the camera's sensitivities for normal use, aiming and driving. Preview methods write the
 * tried value, getters read it back, and Apply carries it over to the setting that is kept.
 * CalcSensitivity turns such a number into a factor.
 */
namespace Veyra.Gameplay.Modules.UserSettings;

public sealed class UserControlSettingControl : UserSettingPart<UserSettingControl>
{
    public int GetThirdPersonCameraSensitivity() => _newSetting.thirdPersonCameraSensitivity;

    public int GetThirdPersonAimSensitivity() => _newSetting.thirdPersonCameraAimSensitivity;

    public int GetThirdPersonDriveSensitivity() => _newSetting.thirdPersonCameraDriveSensitivity;

    /// <summary>
    /// Taken as it comes, without a check of its range. CalcSensitivity makes 50 into 1 and 70 into
    /// 1.2.
    /// </summary>
    public void PreviewThirdPersonCameraSensitivity(int value) => _newSetting.thirdPersonCameraSensitivity = value;

    public void PreviewThirdPersonAimSensitivity(int value) => _newSetting.thirdPersonCameraAimSensitivity = value;

    public void PreviewThirdPersonDriveSensitivity(int value) => _newSetting.thirdPersonCameraDriveSensitivity = value;

    public void ApplyThirdPersonCameraSensitivity() => _setting.thirdPersonCameraSensitivity = _newSetting.thirdPersonCameraSensitivity;

    public void ApplyThirdPersonAimSensitivity() => _setting.thirdPersonCameraAimSensitivity = _newSetting.thirdPersonCameraAimSensitivity;

    public void ApplyThirdPersonDriveSensitivity() => _setting.thirdPersonCameraDriveSensitivity = _newSetting.thirdPersonCameraDriveSensitivity;

    /// <summary>
    /// A new sensitivity needs its line here, or UserSettingManager.Apply would leave its tried
    /// value behind.
    /// </summary>
    public override void Apply()
    {
        ApplyThirdPersonCameraSensitivity();
        ApplyThirdPersonAimSensitivity();
        ApplyThirdPersonDriveSensitivity();
    }

    /// Half as fast at 0, half as fast again at 100.
    public static float CalcSensitivity(int value) => (value - 50) / 100f + 1;

    protected override UserSettingControl Copy(UserSettingControl part) => part with { };
}
