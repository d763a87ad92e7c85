using Engine.Animation;

namespace Veyra.Stage.Audio.Emitters;

/// Lets clips sound: their events are called "PlaySound NAME" and "StopSound NAME".
public sealed class AnimationSound : Component, IAnimationEventReceiver
{
    const string Play = "PlaySound ", Stop = "StopSound ";

    public void OnAnimationEvent(string name)
    {
        if (name.StartsWith(Play, StringComparison.Ordinal))
            AudioManager.Play3DAudioAt(name[Play.Length..], Object);
        else if (name.StartsWith(Stop, StringComparison.Ordinal))
            AudioManager.StopAudioOnGameObject(Object, name[Stop.Length..]);
    }
}
