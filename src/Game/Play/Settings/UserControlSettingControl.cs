/*
 * Holds the camera sensitivities for walking, aiming and driving while the player edits them.
 * Preview methods change only newSetting, the getters read it back, and Apply copies the values to
 * setting. CalcSensitivity uses neither copy: it turns a given value into a factor.
 */
namespace Veyra.Play.Settings;

public sealed class UserControlSettingControl : UserSettingPart<UserSettingControl>
{
    public int GetThirdPersonCameraSensitivity() => newSetting.thirdPersonCameraSensitivity;

    public int GetThirdPersonAimSensitivity() => newSetting.thirdPersonCameraAimSensitivity;

    public int GetThirdPersonDriveSensitivity() => newSetting.thirdPersonCameraDriveSensitivity;

    /// <summary>
    /// Tells no camera about the change; the new value is found through the getter.
    /// </summary>
    public void PreviewThirdPersonCameraSensitivity(int value) => newSetting.thirdPersonCameraSensitivity = value;

    public void PreviewThirdPersonAimSensitivity(int value) => newSetting.thirdPersonCameraAimSensitivity = value;

    public void PreviewThirdPersonDriveSensitivity(int value) => newSetting.thirdPersonCameraDriveSensitivity = value;

    public void ApplyThirdPersonCameraSensitivity() => setting.thirdPersonCameraSensitivity = newSetting.thirdPersonCameraSensitivity;

    public void ApplyThirdPersonAimSensitivity() => setting.thirdPersonCameraAimSensitivity = newSetting.thirdPersonCameraAimSensitivity;

    public void ApplyThirdPersonDriveSensitivity() =>
        setting.thirdPersonCameraDriveSensitivity = newSetting.thirdPersonCameraDriveSensitivity;

    /// <summary>
    /// Changes the stored object in memory. UserSettingManager.Apply calls this and saves
    /// afterwards.
    /// </summary>
    public override void Apply()
    {
        ApplyThirdPersonCameraSensitivity();
        ApplyThirdPersonAimSensitivity();
        ApplyThirdPersonDriveSensitivity();
    }

    /// <summary>Returns the factor for the camera's speed: 0.5 at 0, 1 at 50 and 1.5 at 100.</summary>
    public static float CalcSensitivity(int value) => (value - 50) / 100f + 1;

    /// <summary>
    /// A separate record, so that IsDirty can compare the edited values with the stored ones.
    /// </summary>
    protected override UserSettingControl Copy(UserSettingControl part) => part with { };
}
