namespace Engine.Animation;

/// <summary>
/// State of a transition on one layer, whether it is playing or not. The layer keeps the same object for each transition.
/// </summary>
public sealed class PlayState
{
    readonly Dictionary<string, Action?> callbacks = [];
    readonly LayerPlayer player;
    readonly float[] shares;
    readonly float[] speeds;
    float target;
    float fadeSpeed;
    float freeTime;
    bool hasEnded;

    internal PlayState(LayerPlayer player, Transition transition, int layer)
    {
        this.player = player;
        Transition = transition;
        Layer = layer;
        shares = new float[transition.Motions.Length];
        speeds = [.. transition.Motions.Select(static motion => motion.Speed)];
        Speed = transition.Speed;
    }

    public Transition Transition { get; }

    public int Layer { get; }

    public float Weight { get; set; }

    public float Speed { get; set; }

    /// <summary>Time as a share of the length. 1 is the end, or the end of the first loop.</summary>
    public float NormalizedTime { get; set; }

    public bool IsPlaying { get; private set; }

    /// <summary>Blend parameter that selects among the clips of a mixer.</summary>
    public Vector2 Parameter { get; set; }

    /// <summary>
    /// Called when the animation reaches its end, once for each time that it is played. It stays set until it is replaced.
    /// </summary>
    public Action? End { get; set; }

    public float Length => Measure();

    /// <summary>Velocity of the root motion in the body's local space, in metres per second.</summary>
    internal Vector3 Velocity { get; private set; }

    internal bool IsFadingOut => target == 0;

    /// <summary>True if a clip that doesn't loop has reached its end and is fading out. Its root motion is ignored from then on.</summary>
    internal bool IsOver => IsFadingOut && NormalizedTime >= 1 && Transition.Motions is [{ Clip.IsLooping: false }, ..];

    /// <summary>Adds a callback for an event. Returns false if the transition has no event with this name.</summary>
    public bool AddCallback(string name, Action callback)
    {
        if (!Transition.Events.ContainsKey(name))
            return false;
        callbacks[name] = callbacks.GetValueOrDefault(name) + callback;
        return true;
    }

    public void RemoveCallback(string name, Action callback) => callbacks[name] = callbacks.GetValueOrDefault(name) - callback;

    /// <summary>Sets the playback speed of one clip of a mixer.</summary>
    public void SetSpeed(int motion, float speed)
    {
        if (motion >= 0 && motion < speeds.Length)
            speeds[motion] = speed;
    }

    public void Stop()
    {
        IsPlaying = false;
        Weight = 0;
        target = 0;
    }

    internal void Start()
    {
        if (!IsPlaying || Weight == 0)
        {
            NormalizedTime = Transition.StartTime;
            freeTime = 0;
        }
        IsPlaying = true;
        hasEnded = false;
        FadeTo(1, Transition.FadeTime);
    }

    internal void FadeTo(float weight, float seconds)
    {
        target = weight;
        fadeSpeed = seconds > 0 ? 1 / seconds : 0;
        if (seconds <= 0)
            Weight = weight;
    }

    internal void Advance(float seconds)
    {
        // A clip that has stopped at its end fades out three times as fast, because its feet would slide along with the moving body.
        var change = fadeSpeed * seconds * (IsOver ? 3 : 1);
        Weight = Weight < target ? Math.Min(Weight + change, target) : Math.Max(Weight - change, target);
        if (Weight == 0 && target == 0)
        {
            IsPlaying = false;
            return;
        }
        Choose();
        var earlier = NormalizedTime;
        NormalizedTime += seconds * Speed / Measure();
        freeTime += seconds * Speed;
        Velocity = default;
        if (seconds > 0)
            for (var i = 0; i < shares.Length; i++)
                if (shares[i] > 0 && Transition.Motions[i] is var motion)
                    Velocity += (motion.Clip.WayAt(NormalizedTime) - motion.Clip.WayAt(earlier)) * (shares[i] / seconds);
        Tell(earlier);
    }

    /// <summary>Adds the weighted pose of this state to the sum.</summary>
    internal void AddTo(Pose pose, Rig rig, float weight)
    {
        for (var i = 0; i < shares.Length; i++)
            if (shares[i] > 0)
            {
                var motion = Transition.Motions[i];
                var time = motion.IsFree ? freeTime * speeds[i] / motion.Clip.Length : NormalizedTime;
                pose.Add(rig.MapOf(motion.Clip), motion.Clip, time, weight * shares[i]);
            }
    }

    void Tell(float earlier)
    {
        foreach (var (name, at) in Transition.Events)
            if (Passed(at))
            {
                player.Tell(name);
                if (callbacks.GetValueOrDefault(name) is { } callback)
                    Guard(callback, name);
            }
        if (hasEnded || NormalizedTime < 1)
            return;
        hasEnded = true;
        if (End != null)
            Guard(End, "its end");

        bool Passed(float at) => Transition.Motions[0].Clip.IsLooping
            ? MathF.Floor(NormalizedTime - at) > MathF.Floor(earlier - at)
            : earlier <= at && at < NormalizedTime;
    }

    void Guard(Action callback, string what)
    {
        try
        {
            callback();
        }
        catch (Exception exception)
        {
            Log.Exception(exception, $"the animation '{Transition}' at {what}");
        }
    }

    /// <summary>Returns the seconds that one loop takes, averaged over the clips that play in step.</summary>
    float Measure()
    {
        var sum = 0f;
        var weight = 0f;
        for (var i = 0; i < shares.Length; i++)
            if (shares[i] > 0 && !Transition.Motions[i].IsFree)
            {
                sum += shares[i] * speeds[i] / Transition.Motions[i].Clip.Length;
                weight += shares[i];
            }
        return sum > 0 ? weight / sum : Transition.Motions.Length > 0 ? Transition.Motions[0].Clip.Length : 1;
    }

    /// <summary>Calculates the weight of each clip for the current blend parameter.</summary>
    void Choose()
    {
        var motions = Transition.Motions;
        if (motions.Length < 2)
        {
            shares.AsSpan().Fill(1);
            return;
        }
        var sum = 0f;
        for (var i = 0; i < motions.Length; i++)
        {
            // The weight falls linearly from 1 at the clip's own parameter to 0 at that of each other clip. The smallest of these values
            // counts.
            var share = 1f;
            for (var k = 0; k < motions.Length; k++)
                if (k != i)
                {
                    var way = motions[k].At - motions[i].At;
                    share = Math.Min(share, 1 - Vector2.Dot(Parameter - motions[i].At, way) / way.LengthSquared());
                }
            shares[i] = Math.Max(share, 0);
            sum += shares[i];
        }
        for (var i = 0; i < shares.Length; i++)
            shares[i] = sum > 0 ? shares[i] / sum : i == 0 ? 1 : 0;
    }
}
