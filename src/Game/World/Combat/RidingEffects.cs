namespace Veyra.World.Combat;

/// <summary>Begins and ends the effects that fly along with one projectile.</summary>
sealed class RidingEffects(Transform projectile)
{
    readonly List<(TraceEffect Settings, Effect Effect)> shown = [];
    int frame;

    /// <summary>Number of the current flight, so that effects that load for longer than a flight aren't added to the next one.</summary>
    int flight;

    /// <summary>Call it in each frame of the flight. The time is in seconds since the launch.</summary>
    internal void Follow(List<TraceEffect> effects, float time)
    {
        foreach (var settings in effects)
            if (settings.startFrame == frame)
                Begin(settings).Forget();
        frame++;
        for (var i = shown.Count - 1; i >= 0; i--)
            if (shown[i].Settings is { isWholeLife: false, traceDelay: var end } && time * 1000 >= end)
                End(i);
    }

    /// <summary>Ends all effects, together with the flight.</summary>
    internal void End()
    {
        (frame, flight) = (0, flight + 1);
        while (shown.Count > 0)
            End(shown.Count - 1);
    }

    async Task Begin(TraceEffect settings)
    {
        var own = flight;
        var effect = await EffectManager.GetAsync(settings.effectPath, projectile);
        if (own != flight)
        {
            EffectManager.Free(effect);
            return;
        }
        effect.Control?.Play();
        shown.Add((settings, effect));
    }

    /// <summary>Leaves an effect behind, where its last particles fade.</summary>
    void End(int index)
    {
        var (settings, effect) = shown[index];
        shown.RemoveAt(index);
        if (effect.Control is not { } control)
            return;
        control.Stop();
        control.Transform.SetParent(null);
        EffectManager.Free(effect, settings.traceDuration);
    }
}
