namespace Engine.Animation;

/// Plays on top of the layers below it.
public sealed class AnimationLayer
{
    readonly Dictionary<Transition, PlayState> states = new(ReferenceEqualityComparer.Instance);
    readonly List<PlayState> active = [];

    readonly LayerPlayer player;

    internal AnimationLayer(LayerPlayer player, int index)
    {
        this.player = player;
        Index = index;
    }

    public int Index { get; }

    public float Weight { get; set; }

    /// Its clips hold differences, which come on top of the pose below instead of taking its place.
    public bool IsAdditive { get; set; }

    /// Null moves the whole body.
    public BodyMask? Mask { get; set; }

    internal IReadOnlyList<PlayState> Active => active;

    /// What plays already goes on. The others fade out.
    public PlayState Play(Transition transition)
    {
        if (!states.TryGetValue(transition, out var state))
            states[transition] = state = new PlayState(player, transition, Index);
        if (!active.Contains(state))
            active.Add(state);
        // Alone on its layer there is nothing to fade from.
        var fade = active.Count == 1 ? 0 : transition.FadeTime;
        foreach (var other in active)
            if (other != state)
                other.FadeTo(0, fade);
        state.Start();
        if (fade == 0)
            state.FadeTo(1, 0);
        return state;
    }

    /// Null for what never played here.
    public PlayState? Find(Transition transition) => states.GetValueOrDefault(transition);

    /// All at once, with the layer's weight.
    public void Stop()
    {
        foreach (var state in active)
            state.Stop();
        active.Clear();
        Weight = 0;
    }

    internal void Advance(float seconds)
    {
        for (var i = 0; i < active.Count; i++)
            active[i].Advance(seconds);
        var fading = 0f;
        var shown = default(PlayState);
        for (var i = active.Count - 1; i >= 0; i--)
            if (!active[i].IsPlaying)
                active.RemoveAt(i);
            else if (active[i].IsFadingOut)
                fading += active[i].Weight;
            else
                shown = active[i];
        // It takes all that the others leave, however quickly they give way.
        if (shown != null)
            shown.Weight = Math.Max(shown.Weight, 1 - fading);
    }
}
