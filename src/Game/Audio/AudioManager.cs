using Engine;
using Engine.Sound;

namespace Veyra.Gameplay.Manager;

/// How loud each kind of sound is, in percent.
[StandIn("sounds of weapons, vehicles, places and voices")]
public static partial class AudioManager
{
    static readonly SoundGroup[] groups = [.. Enum.GetNames<VolumeType>().Select(static name => new SoundGroup(name))];

    /// What plays belongs to one of these.
    public static SoundGroup GroupOf(VolumeType type) => groups[(int)type];

    public static float GetVolume(VolumeType type) => 100 * (type == VolumeType.Global ? Sounds.Volume : GroupOf(type).Volume);

    /// With his ears under water he hears little but rumbling.
    public static void CameraEnterWater() => Sounds.Clearness = 0.04f;

    public static void CameraExitWater() => Sounds.Clearness = 1;

    public static void SetVolume(VolumeType type, float volume)
    {
        if (type == VolumeType.Global)
            Sounds.Volume = volume / 100;
        else
            GroupOf(type).Volume = volume / 100;
    }
}
