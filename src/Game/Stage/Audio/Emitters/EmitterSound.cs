using Engine.Drawing;
using Engine.Sound.Mixing;

namespace Veyra.Stage.Audio.Emitters;

/// A thing that sounds: a fountain, a café, a bird now and then. In several places it is heard from the nearest.
public sealed class EmitterSound : TriggerHandler
{
    readonly List<uint> playing = [];
    Vector3[]? places;
    MeshRenderer? shown;
    bool isOn, isHeard = true;
    float wait;

    public string[] AudioEvents { get; set; } = [];

    /// In seconds.
    public float FadeOutTime { get; set; } = 0.5f;

    /// Again and again with pauses, instead of once.
    public bool PeriodTrigger { get; set; }

    public float InitialDelay { get; set; }

    public float MinInterval { get; set; } = 5;

    public float MaxInterval { get; set; } = 10;

    /// Where it sounds, seen from its thing. None is the thing itself.
    public Vector3[] MultiPositionArray { get; set; } = [];

    /// All players hear it at the same point of its loop, which is so many seconds long.
    public bool SyncAudioByServerTime { get; set; }

    public float AudioDuration { get; set; }

    /// It is silent while nobody looks at its thing.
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

    /// Things may be there before the sounds are.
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
