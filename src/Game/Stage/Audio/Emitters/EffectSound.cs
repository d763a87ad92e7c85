namespace Veyra.Stage.Audio.Emitters;

/// Sounds with an effect or a thing that is shown, and when it goes.
public sealed class EffectSound : Behaviour
{
    float wait;
    bool isWaiting;

    public string[] EnableEvents { get; set; } = [];

    public string[] DisableEvents { get; set; } = [];

    /// What it began ends with it.
    public bool StopOnDisable { get; set; } = true;

    public float DelayTime { get; set; }

    protected override void OnEnable() => (wait, isWaiting) = (DelayTime, true);

    protected override void Update()
    {
        if (!isWaiting || (wait -= Time.Delta) > 0)
            return;
        isWaiting = false;
        foreach (var name in EnableEvents)
            AudioManager.Play3DAudioAt(name, Object);
    }

    protected override void OnDisable()
    {
        foreach (var name in EnableEvents)
            if (StopOnDisable)
                AudioManager.StopAudioOnGameObject(Object, name);
        foreach (var name in DisableEvents)
            AudioManager.Play3DAudioAtPos(name, Transform.Position);
    }
}
