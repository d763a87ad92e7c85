namespace Engine.Sound.Mixing;

/// Loud and soft, clear and dull together: by the player's wish, by states, and muted.
sealed class SoundBus(string name, SoundGroup? around)
{
    /// Seconds in which a state changes how it sounds.
    const float Change = 0.4f;

    /// Seconds in which it makes room for others, and for which it waits before it comes back: they may only draw breath.
    const float Yielding = 0.5f, Patience = 0.8f;

    Vector2 tone = Vector2.One;
    float room = 1, waited;

    internal SoundGroup Group { get; } = new(name, around);

    /// What the player set, as a factor.
    internal float Level { get; set; } = 1;

    /// What the sound bank sets, as a factor.
    internal float Gain { get; set; } = 1;

    internal bool IsMuted { get; set; }

    /// Loudness and clearness that the present states ask for.
    internal Vector2 Tone { get; set; } = Vector2.One;

    /// The share that others leave to it.
    internal float Room { get; set; } = 1;

    internal void Update(float seconds)
    {
        tone = Vector2.Lerp(tone, Tone, Math.Min(seconds / Change * 3, 1));
        waited = Room < room ? 0 : waited + seconds;
        var step = seconds / Yielding;
        if (Room < room || waited > Patience)
            room += Math.Clamp(Room - room, -step, step);
        Group.Volume = IsMuted ? 0 : Level * Gain * tone.X * room;
        Group.Clearness = tone.Y;
    }
}
