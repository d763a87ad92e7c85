namespace Engine.Animation;

/// <summary>Plays a timeline. It runs after the animation layers, so its poses take precedence.</summary>
public sealed class TimelinePlayer : Component
{
    internal static readonly List<TimelinePlayer> Running = [];

    readonly Dictionary<TimelineTrack, object?> bindings = new(ReferenceEqualityComparer.Instance);
    readonly HashSet<TimelineTrack> muted = new(ReferenceEqualityComparer.Instance);
    readonly List<Placed> clips = [];
    TimelineAsset? prepared;
    float length;
    double evaluated = -1;

    /// <summary>The timeline to play. Setting another one ends all clips of the previous one.</summary>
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

    /// <summary>Current time in seconds. Setting it jumps there without playing the clips in between.</summary>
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

    /// <summary>Playback speed. At 0 the timeline stands still and its clips stay active.</summary>
    public float Speed { get; set; } = 1;

    public TimelineEnd EndBehaviour { get; set; }

    /// <summary>The tracks of the timeline, with their names and the types that can be bound to them.</summary>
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

    /// <summary>Leaves out the clips of a track, or includes them again.</summary>
    public void SetMuted(TimelineTrack track, bool isMuted)
    {
        if (isMuted)
            muted.Add(track);
        else
            muted.Remove(track);
    }

    /// <summary>Objects by the name of the track that affects them. Used for tracks without an explicit binding.</summary>
    public Dictionary<string, SceneObject> Actors { get; set; } = [];

    /// <summary>Objects of the scene by name, for clips that look them up.</summary>
    public Dictionary<string, SceneObject> References { get; set; } = [];

    /// <summary>Returns a component of the referenced object with this name, or null if there is none.</summary>
    public T? Reference<T>(string name) where T : class => References.GetValueOrDefault(name).Alive()?.Get<T>();

    /// <summary>Plays from the current time. The first frame is shown in the next animation phase.</summary>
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
        // After a jump the timeline shows exactly the time that was set. Otherwise the time continues.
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

    /// <summary>
    /// Ends clips that are over before it starts others, so that they restore what they changed first. The loops go by index, because a
    /// clip may stop or replace the timeline, which empties the list.
    /// </summary>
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
            // A clip that is shorter than the frame is still started and ended.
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

    /// <summary>
    /// Calls a clip and logs its exceptions, so that a broken clip doesn't stop the timeline. Only the first exception of each clip is
    /// logged.
    /// </summary>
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
