using Engine.Drawing;
using Engine.Sound.Mixing;

namespace Veyra.Stage.Audio.Emitters;

/// <summary>
/// Plays the continuous or repeated sound of an object, such as a fountain or a bird. If it has several positions, it is heard from the
/// nearest one.
/// </summary>
public sealed class EmitterSound : TriggerHandler
{
    readonly List<uint> playing = [];
    Vector3[]? places;
    MeshRenderer? shown;
    bool isOn, isHeard = true;
    float wait;

    public string[] AudioEvents { get; set; } = [];

    /// <summary>Seconds in which the sound fades out.</summary>
    public float FadeOutTime { get; set; } = 0.5f;

    /// <summary>Whether the sound is repeated with pauses instead of being played once.</summary>
    public bool PeriodTrigger { get; set; }

    public float InitialDelay { get; set; }

    public float MinInterval { get; set; } = 5;

    public float MaxInterval { get; set; } = 10;

    /// <summary>Positions of the sound, relative to the object. If empty, the object's own position is used.</summary>
    public Vector3[] MultiPositionArray { get; set; } = [];

    /// <summary>Whether all players hear the same part of the sound. <see cref="AudioDuration"/> must then be set.</summary>
    public bool SyncAudioByServerTime { get; set; }

    public float AudioDuration { get; set; }

    /// <summary>Whether the sound pauses while the object isn't visible.</summary>
    public bool PauseIfInvisible { get; set; }

    public override void Activate(SceneObject source)
    {
        isOn = true;
        wait = InitialDelay;
        places = MultiPositionArray.Length == 0 ? null : [.. MultiPositionArray.Select(Transform.ToWorld)];
    }

    public override void Deactivate(SceneObject source)
    {
        isOn = false;
        foreach (var id in playing)
            Mixer.Stop(id, FadeOutTime);
        playing.Clear();
        isHeard = true;
    }

    /// <summary>Starts the sound once the sound system is ready, which may be later than the object.</summary>
    protected override void Update()
    {
        if (PauseIfInvisible && playing.Count > 0)
            FollowSight();
        if (!isOn || !AudioManager.IsReady || !PeriodTrigger && playing.Count > 0)
            return;
        wait -= Time.Delta;
        if (wait > 0)
            return;
        wait = MinInterval + (MaxInterval - MinInterval) * Random.Shared.NextSingle();
        playing.Clear();
        foreach (var name in AudioEvents)
        {
            var from = SyncAudioByServerTime && AudioDuration > 0 ? DayTimeManager.GetServerTimeStamp() / 1000d % AudioDuration : 0;
            playing.Add(Mixer.Post(name, Object, at: places, from: (float)from));
        }
    }

    void FollowSight()
    {
        shown = shown.Alive() ?? Object.GetInChildren<MeshRenderer>();
        if (shown == null || Graphics.Sees(shown.WorldBounds) == isHeard)
            return;
        isHeard = !isHeard;
        foreach (var name in AudioEvents)
            if (isHeard)
                Mixer.Resume(name, Object, FadeOutTime);
            else
                Mixer.Pause(name, Object, FadeOutTime);
    }
}
