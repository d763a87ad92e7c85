namespace Engine.Animation;

/// <summary>A layer of animation of one <see cref="LayerPlayer"/>. It plays on top of the layers with a lower index.</summary>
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

    /// <summary>
    /// True if the layer's clips hold differences, which are added to the pose of the layers below instead of replacing it.
    /// </summary>
    public bool IsAdditive { get; set; }

    /// <summary>The bones that the layer moves. Null moves the whole body.</summary>
    public BodyMask? Mask { get; set; }

    internal IReadOnlyList<PlayState> Active => active;

    /// <summary>Starts the transition and fades out everything else on the layer. A transition that is already playing continues.</summary>
    public PlayState Play(Transition transition)
    {
        if (!states.TryGetValue(transition, out var state))
            states[transition] = state = new PlayState(player, transition, Index);
        if (!active.Contains(state))
            active.Add(state);
        // The first animation on a layer is fully visible at once, because there is none from which it could fade.
        var fade = active.Count == 1 ? 0 : transition.FadeTime;
        foreach (var other in active)
            if (other != state)
                other.FadeTo(0, fade);
        state.Start();
        if (fade == 0)
            state.FadeTo(1, 0);
        return state;
    }

    /// <summary>Returns the state of a transition on this layer, or null if it was never played here.</summary>
    public PlayState? Find(Transition transition) => states.GetValueOrDefault(transition);

    /// <summary>Stops everything on the layer without fading and sets the layer's weight to 0.</summary>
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
        // The state that fades in takes all the weight that the others leave, however quickly they fade out.
        if (shown != null)
            shown.Weight = Math.Max(shown.Weight, 1 - fading);
    }
}
