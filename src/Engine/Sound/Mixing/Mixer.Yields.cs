namespace Engine.Sound.Mixing;

public static partial class Mixer
{
    /// <summary>Volume as a factor from which a sound lowers other buses as far as it may.</summary>
    const float ClearlyHeard = 0.1f;

    /// <summary>Volume as a factor from which a sound silences the buses that it replaces.</summary>
    const float Leads = 0.27f;

    /// <summary>
    /// Volume as a factor down to which a sound silences them further. The difference keeps a listener at a door from hearing both in turn.
    /// </summary>
    const float Follows = 0.21f;

    /// <summary>Seconds for which a bus that has fallen silent still counts as heard, since speech has short pauses.</summary>
    const double Patience = 0.8;

    /// <summary>The buses to which others yield.</summary>
    static readonly Dictionary<string, Heard> heard = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>
    /// Lowers buses while certain others are audible, in proportion to their volume. Buses that are silenced completely, such as one piece
    /// of music by another, switch over instead: otherwise both would be heard equally loud somewhere on the way.
    /// </summary>
    static void Yield()
    {
        foreach (var bus in buses.Values)
            bus.Room = 1;
        foreach (var (name, others) in yields)
        {
            var loudest = 0f;
            foreach (var sound in playing)
                // The settings are left out: a radio that the player has turned down is still the music that he has chosen.
                if (IsWithin(sound.Design.Bus, name) && BusOf(sound.Design.Bus).Group.WholeVolume is > 0 and var volume)
                    loudest = MathF.Max(loudest, sound.Playing.Loudness / volume);
            var now = heard.GetValueOrDefault(name);
            if (loudest > 0 || Time.UnscaledNow - now.Since > Patience)
                now = new Heard(loudest, loudest > (now.Leads ? Follows : Leads), Time.UnscaledNow);
            heard[name] = now;
            foreach (var (other, left) in others)
                BusOf(other).Room *= left > 0 ? float.Lerp(1, left, Math.Min(now.Loudness / ClearlyHeard, 1)) : now.Leads ? 0 : 1;
        }
    }

    /// <summary>The loudest sound of a bus, whether it replaces others, and when it was last heard.</summary>
    readonly record struct Heard(float Loudness, bool Leads, double Since);
}
