namespace Veyra.Stage.Audio.Emitters;

/// <summary>Plays sounds when its object is shown and hidden.</summary>
public sealed class EffectSound : Behaviour
{
    float wait;
    bool isWaiting;

    public string[] EnableEvents { get; set; } = [];

    public string[] DisableEvents { get; set; } = [];

    /// <summary>Whether sounds that are still playing stop when the object is hidden.</summary>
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
