namespace Veyra.Stage.Audio.Emitters;

/// A place with music of its own. Who leaves it hears what he heard before.
public sealed class MusicSwitch : TriggerHandler
{
    string last = "";

    public string OnMusic { get; set; } = "";

    public override void Activate(SceneObject source)
    {
        last = AudioManager.CurrentMusic;
        AudioManager.PlayMusic(OnMusic);
    }

    public override void Deactivate(SceneObject source)
    {
        if (AudioManager.CurrentMusic == OnMusic)
            AudioManager.PlayMusic(last);
    }
}
