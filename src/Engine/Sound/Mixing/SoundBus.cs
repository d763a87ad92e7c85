namespace Engine.Sound.Mixing;

/// <summary>A group of sounds whose volume and tone depend on the player's settings, on states and on other buses.</summary>
sealed class SoundBus(string name, SoundGroup? around)
{
    /// <summary>Seconds in which a change of state becomes audible.</summary>
    const float Change = 0.4f;

    /// <summary>Seconds in which the bus gets quieter while a more important bus is audible.</summary>
    const float Yielding = 0.5f;

    Vector2 tone = Vector2.One;
    float room = 1;

    internal SoundGroup Group { get; } = new(name, around);

    /// <summary>Volume set by the player, as a factor.</summary>
    internal float Level { get; set; } = 1;

    /// <summary>Volume set by the sound bank, as a factor.</summary>
    internal float Gain { get; set; } = 1;

    internal bool IsMuted { get; set; }

    /// <summary>Volume and share of high frequencies that result from the current states.</summary>
    internal Vector2 Tone { get; set; } = Vector2.One;

    /// <summary>Volume that remains while other buses are audible, as a factor.</summary>
    internal float Room { get; set; } = 1;

    internal void Update(float seconds)
    {
        tone = Vector2.Lerp(tone, Tone, Math.Min(seconds / Change * 3, 1));
        var step = seconds / Yielding;
        room += Math.Clamp(Room - room, -step, step);
        Group.Volume = IsMuted ? 0 : Level * Gain * tone.X * room;
        Group.Clearness = tone.Y;
    }
}
