namespace Engine.Animation;

/// Plays timelines, after the layers of animation, so that their poses win.
public sealed class TimelinePlayer : Component
{
    internal static readonly List<TimelinePlayer> Running = [];

    readonly Dictionary<TimelineTrack, object?> bindings = new(ReferenceEqualityComparer.Instance);
    readonly HashSet<TimelineTrack> muted = new(ReferenceEqualityComparer.Instance);
    readonly List<Placed> clips = [];
    TimelineAsset? prepared;
    float length;
    double evaluated = -1;

    /// Another one while it plays ends the clips of the first.
    public TimelineAsset? Asset
    {
        get;
        set
        {
            if (ReferenceEquals(field, value))
                return;
            Discard();
            field = value;
            Time = 0;
        }
    }

    /// Seconds. Whoever sets it jumps: what lies between doesn't happen.
    public double Time
    {
        get;
        set
        {
            field = double.IsFinite(value) ? Math.Max(value, 0) : 0;
            evaluated = -1;
        }
    }

    public bool IsPlaying { get; private set; }

    /// At 0 it holds still, and its clips stay as they are.
    public float Speed { get; set; } = 1;

    public TimelineEnd EndBehaviour { get; set; }

    /// The tracks of the asset, by name and by what can be bound to them.
    public IReadOnlyList<TimelineTrack> Outputs => Asset?.Tracks ?? [];

    public void Bind(TimelineTrack track, object? target)
    {
        if (target != null && track.BindingType?.IsInstanceOfType(target) != true)
            Log.Error($"The track '{track.Name}' takes a {track.BindingType?.Name ?? "nothing"} and not a {target.GetType().Name}.");
        else
            bindings[track] = target;
    }

    public object? BindingOf(TimelineTrack track) => (bindings.GetValueOrDefault(track) ?? FindActor(track)) switch
    {
        EngineObject { IsDestroyed: true } => null,
        var bound => bound,
    };

    /// The clips of a muted track are left out.
    public void SetMuted(TimelineTrack track, bool isMuted)
    {
        if (isMuted)
            muted.Add(track);
        else
            muted.Remove(track);
    }

    /// What the tracks are about, by their names, as long as nothing else is bound to them.
    public Dictionary<string, SceneObject> Actors { get; set; } = [];

    /// Objects of the scene that clips ask for by name.
    public Dictionary<string, SceneObject> References { get; set; } = [];

    /// A component on the object of this name. Null when there is none, or no such object.
    public T? Reference<T>(string name) where T : class => References.GetValueOrDefault(name).Alive()?.Get<T>();

    /// From its time on. It is first seen in this frame's animation.
    public void Play()
    {
        if (Asset == null)
            return;
        if (prepared == null)
            Prepare();
        IsPlaying = true;
    }

    public void Pause()
    {
        IsPlaying = false;
        EndClips();
        evaluated = -1;
    }

    public void Stop()
    {
        Discard();
        Time = 0;
    }

    internal void Evaluate(float seconds)
    {
        if (!IsPlaying)
            return;
        seconds *= Speed;
        // What was set anew is seen as it is; otherwise time goes on.
        var isJump = evaluated < 0;
        var (from, to) = isJump ? (Time, Time) : (evaluated, evaluated + seconds);
        if (to > length && EndBehaviour == TimelineEnd.Loop && length > 0)
        {
            Show(from, length, isJump, seconds);
            EndClips();
            from = 0;
            to = to % length;
            isJump = false;
        }
        var hasEnded = to >= length;
        to = Math.Min(to, length);
        Time = to;
        var running = prepared;
        evaluated = to;
        Show(from, to, isJump, seconds);
        if (hasEnded && EndBehaviour == TimelineEnd.None && evaluated == to && ReferenceEquals(running, prepared) && IsPlaying)
            Stop();
    }

    protected override void OnEnable() => Running.Add(this);

    protected override void OnDisable()
    {
        Running.Remove(this);
        Stop();
    }

    bool IsActive(Placed placed, double at) =>
        placed.Clip.Start <= at && (at < placed.Clip.End || at >= length && placed.Clip.End >= length)
        && !muted.Contains(placed.Track);

    /// Those that are over give back what they changed before others take it. By index: a clip may stop or replace the timeline,
    /// which empties the list.
    void Show(double from, double to, bool isJump, float seconds)
    {
        for (var i = 0; i < clips.Count; i++)
            if (clips[i].IsActive && !IsActive(clips[i], to))
                End(clips[i]);
        for (var i = 0; i < clips.Count; i++)
        {
            var placed = clips[i];
            var clip = placed.Clip;
            var isActive = IsActive(placed, to);
            // One that is shorter than the frame still happens.
            var isPassed = !isJump && !isActive && !placed.IsActive && clip.Start >= from && clip.Start < to && clip.End <= to
                && !muted.Contains(placed.Track);
            if (!placed.IsActive && (isActive || isPassed))
            {
                placed.IsActive = true;
                Call(placed, static (placed, _, _) => placed.Behaviour.OnClipStart(), 0, 0);
            }
            if (isActive || isPassed)
                Call(placed, static (placed, time, seconds) => placed.Behaviour.OnClipFrame(placed.Owner.BindingOf(placed.Track), time,
                    placed.Clip.Length, placed.Clip.WeightAt(time), seconds),
                    Math.Clamp((float)to - clip.Start, 0, clip.Length), seconds);
            if (placed.IsActive && !isActive)
                End(placed);
        }
    }

    object? FindActor(TimelineTrack track)
    {
        if (track.BindingType is not { } type || !Actors.TryGetValue(track.Name, out var actor) || actor.IsDestroyed)
            return null;
        if (type == typeof(SceneObject))
            return actor;
        foreach (var component in actor.Components)
            if (type.IsInstanceOfType(component))
                return component;
        return null;
    }

    void Prepare()
    {
        length = Asset!.Length;
        prepared = Asset;
        evaluated = -1;
        foreach (var track in Asset.Tracks)
            foreach (var clip in track.Clips)
                if (clip.Asset != null)
                    clips.Add(new Placed(this, track, clip, clip.Asset.CreateBehaviour(this)));
    }

    void Discard()
    {
        IsPlaying = false;
        EndClips();
        clips.Clear();
        prepared = null;
    }

    void EndClips()
    {
        for (var i = 0; i < clips.Count; i++)
            if (clips[i].IsActive)
                End(clips[i]);
    }

    static void End(Placed placed)
    {
        placed.IsActive = false;
        Call(placed, static (placed, _, _) => placed.Behaviour.OnClipEnd(), 0, 0);
    }

    /// A clip never stops the timeline. One that fails in each frame is told of once.
    static void Call(Placed placed, Action<Placed, float, float> hook, float time, float seconds)
    {
        try
        {
            hook(placed, time, seconds);
        }
        catch (Exception exception)
        {
            if (!placed.HasFailed)
                Log.Exception(exception, $"{placed.Behaviour.GetType().Name} of the timeline track '{placed.Track.Name}'");
            placed.HasFailed = true;
        }
    }

    sealed class Placed(TimelinePlayer owner, TimelineTrack track, TimelineClip clip, TimelineBehaviour behaviour)
    {
        internal TimelinePlayer Owner => owner;

        internal TimelineTrack Track => track;

        internal TimelineClip Clip => clip;

        internal TimelineBehaviour Behaviour => behaviour;

        internal bool IsActive { get; set; }

        internal bool HasFailed { get; set; }
    }
}
