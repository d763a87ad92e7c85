namespace Veyra.World.Cameras;

/// How the player wants to look around in the modes of the rig.
public sealed class CameraUserConfig
{
    public float FirstPersonSensitivity = 1;
    public float ThirdPersonSensitivity = 1;
    public bool IsYAxisInvertedInFirstPerson;
    public bool IsYAxisInvertedInThirdPerson;
    public bool IsXAxisInvertedInFirstPerson;
    public bool IsXAxisInvertedInThirdPerson;
}
