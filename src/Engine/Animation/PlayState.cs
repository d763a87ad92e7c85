namespace Engine.Animation;

/// A transition on a layer, whether it plays or rests. It stays the same object for as long as its layer lives.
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

    /// 1 is the end, or the end of the first round.
    public float NormalizedTime { get; set; }

    public bool IsPlaying { get; private set; }

    /// Chooses among the clips of a mixer.
    public Vector2 Parameter { get; set; }

    /// Called once for each time that it is played, when it has come to its end. Holds until it is replaced.
    public Action? End { get; set; }

    public float Length => Measure();

    /// Metres a second, seen from the body.
    internal Vector3 Velocity { get; private set; }

    internal bool IsFadingOut => target == 0;

    /// It has come to its end and gives way to something else. It no longer says how fast the body goes.
    internal bool IsOver => IsFadingOut && NormalizedTime >= 1 && Transition.Motions is [{ Clip.IsLooping: false }, ..];

    /// False when the transition has no event of this name.
    public bool AddCallback(string name, Action callback)
    {
        if (!Transition.Events.ContainsKey(name))
            return false;
        callbacks[name] = callbacks.GetValueOrDefault(name) + callback;
        return true;
    }

    public void RemoveCallback(string name, Action callback) => callbacks[name] = callbacks.GetValueOrDefault(name) - callback;

    /// Of one clip of a mixer.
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
        // What stands still at its end gives way at once: its feet would be dragged along.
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

    /// Adds its pose, as the body has it, weighted.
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

    /// Seconds for one round of those that step together.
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

    /// How much of each clip is seen at this parameter.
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
            // As much as the parameter is nearer to it than to each other one: between two this is a straight line.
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
