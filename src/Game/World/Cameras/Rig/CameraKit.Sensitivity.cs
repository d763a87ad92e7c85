/*
 * Scales mouse movement by the user's settings and by a factor for the way of aiming.
 * InitSensitivity subscribes to the two aiming events, and each of them works out the type from
 * the filmed player's weapon and stores its factor. Scale only reads the stored factor, so a
 * change of weapon or sight counts from the next such event.
 */
namespace Veyra.World.Cameras;

/// <summary>Sensitivity of the mouse, which is lower while aiming and depends on the scope.</summary>
public sealed partial class CameraKit
{
    public static CameraSensitivityConfig SensitivityCfg { get; private set; } = new();

    public CameraSensitivityType SensitivityType { get; private set; }

    /// <summary>Factors for horizontal and vertical movement.</summary>
    public Vector2 SensitivityMultiplier { get; private set; } = Vector2.One;

    /// <summary>Converts mouse movement into a turn to the right and down, with the player's settings.</summary>
    internal Vector2 Scale(Vector2 input)
    {
        var (sensitivity, isXInverted, isYInverted) = IsInFirstPersonView
            ? (UserConfig.FirstPersonSensitivity, UserConfig.IsXAxisInvertedInFirstPerson, UserConfig.IsYAxisInvertedInFirstPerson)
            : (UserConfig.ThirdPersonSensitivity, UserConfig.IsXAxisInvertedInThirdPerson, UserConfig.IsYAxisInvertedInThirdPerson);
        // The vertical sign is negative unless inverted. With a factor of (0.5, 0.5), a
        // sensitivity of 1 and no inversion, an input of (2, 3) becomes (1, -1.5).
        return input * SensitivityMultiplier * sensitivity * new Vector2(isXInverted ? -1 : 1, isYInverted ? 1 : -1);
    }

    static CameraSensitivityType QueryCurrentSensitivityType()
    {
        var weapon = FilmedPlayer.Weapon;
        if (!weapon.IsRanged)
            return CameraSensitivityType.Normal;
        // The sight matters only while looking through it; aiming from the hip or shoulder is
        // NormalAim with any scope.
        if (!weapon.IsDownSights)
            return weapon.IsAiming ? CameraSensitivityType.NormalAim : CameraSensitivityType.Normal;
        // A number without a case of its own, such as 2, counts as NormalAim.
        return weapon.Sight switch
        {
            1 => CameraSensitivityType.RedDot,
            3 => CameraSensitivityType.Mechanic,
            4 => CameraSensitivityType.Telescope2x,
            5 => CameraSensitivityType.Telescope4x,
            6 => CameraSensitivityType.Telescope8x,
            _ => CameraSensitivityType.NormalAim,
        };
    }

    void InitSensitivity()
    {
        EventManager.Subscribe(CameraEvents.ToggleBaseAim, _ => UpdateSensitivityMultiplier());
        EventManager.Subscribe(CameraEvents.ToggleAdsMode, _ => UpdateSensitivityMultiplier());
    }

    void UpdateSensitivityMultiplier()
    {
        SensitivityType = QueryCurrentSensitivityType();
        // A type without an entry gets a factor of one, which leaves only the user's settings in
        // effect.
        SensitivityMultiplier = SensitivityCfg.Multipliers.GetValueOrDefault(SensitivityType, Vector2.One);
    }
}
