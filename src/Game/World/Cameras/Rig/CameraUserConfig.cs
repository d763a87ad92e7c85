/*
 * Keeps first-person and third-person settings apart; CameraKit creates one instance and never
 * replaces it, so changes go into its fields.
 */
namespace Veyra.World.Cameras;

/// <summary>The player's settings for turning the camera.</summary>
public sealed class CameraUserConfig
{
    public float FirstPersonSensitivity = 1;
    public float ThirdPersonSensitivity = 1;
    public bool IsYAxisInvertedInFirstPerson;
    public bool IsYAxisInvertedInThirdPerson;
    public bool IsXAxisInvertedInFirstPerson;
    public bool IsXAxisInvertedInThirdPerson;
}
