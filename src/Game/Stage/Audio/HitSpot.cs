/*
 * Each impact takes an emitter from a shared stack, and the callback given to the mixer puts it
 * back for reuse.
 */
using Engine.Sound.Mixing;

namespace Veyra.Stage.Audio;

/// <summary>Plays the sound of a bullet's impact at its position. Instances are pooled.</summary>
sealed class HitSpot
{
    static readonly Stack<HitSpot> free = [];

    readonly SceneObject emitter = new("Sound");
    readonly Action release;

    HitSpot() => release = () => free.Push(this);

    internal static void Play(string name, AudioMaterialType material, Vector3 place)
    {
        HitSpot? spot = null;
        // Pops until an emitter is still alive, dropping destroyed ones; an empty stack leaves
        // null.
        while (spot?.emitter.Alive() == null && free.TryPop(out spot)) { }
        if (spot?.emitter.Alive() == null)
            spot = new HitSpot();
        spot!.emitter.Transform.Position = place;
        AudioManager.SetSwitch(material, spot.emitter);
        Mixer.Post(name, spot.emitter, spot.release);
    }
}
