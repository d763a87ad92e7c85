using Engine.Animation;

namespace Veyra.Stage.Audio.Emitters;

/// <summary>Plays the sounds of animation clips. Their events are named "PlaySound NAME" and "StopSound NAME".</summary>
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
