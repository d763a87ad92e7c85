namespace Veyra.Stage.Audio.Emitters;

/// <summary>An area with music of its own. The previous music returns when the player leaves.</summary>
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
