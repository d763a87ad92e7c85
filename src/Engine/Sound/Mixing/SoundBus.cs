namespace Engine.Sound.Mixing;

/// Loud and soft, clear and dull together: by the player's wish, by states, and muted.
sealed class SoundBus(string name, SoundGroup? around)
{
    /// Seconds in which a state changes how it sounds.
    const float Change = 0.4f;

    Vector2 tone = Vector2.One;

    internal SoundGroup Group { get; } = new(name, around);

    /// What the player set, as a factor.
    internal float Level { get; set; } = 1;

    internal bool IsMuted { get; set; }

    /// Loudness and clearness that the present states ask for.
    internal Vector2 Tone { get; set; } = Vector2.One;

    internal void Update(float seconds)
    {
        tone = Vector2.Lerp(tone, Tone, Math.Min(seconds / Change * 3, 1));
        Group.Volume = IsMuted ? 0 : Level * tone.X;
        Group.Clearness = tone.Y;
    }
}
