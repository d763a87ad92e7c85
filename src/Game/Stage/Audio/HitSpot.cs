using Engine.Sound.Mixing;

namespace Veyra.Stage.Audio;

/// Where a bullet has hit something, for as long as that is heard. Used again and again.
sealed class HitSpot
{
    static readonly Stack<HitSpot> free = [];

    readonly SceneObject emitter = new("Sound");
    readonly Action release;

    HitSpot() => release = () => free.Push(this);

    internal static void Play(string name, AudioMaterialType material, Vector3 place)
    {
        HitSpot? spot = null;
        while (spot?.emitter.Alive() == null && free.TryPop(out spot)) { }
        if (spot?.emitter.Alive() == null)
            spot = new HitSpot();
        spot!.emitter.Transform.Position = place;
        AudioManager.SetSwitch(material, spot.emitter);
        Mixer.Post(name, spot.emitter, spot.release);
    }
}
