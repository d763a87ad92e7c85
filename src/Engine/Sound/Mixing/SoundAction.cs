namespace Engine.Sound.Mixing;

/// <summary>
/// An action of a sound event: a verb, its target, and for some verbs a value. <paramref name="Number"/> is the duration in milliseconds,
/// or -1 for the default.
/// </summary>
public readonly record struct SoundAction(SoundVerb Verb, string Target, string Value, float Number)
{
    /// <summary>
    /// Parses an action, such as "play step", "stop bus Radio 300", "state Weather Rain", "set Speed 0.5 200", "music login" or "music".
    /// </summary>
    public static bool TryParse(string text, out SoundAction action)
    {
        action = default;
        var words = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (words.Length == 0 || !Enum.TryParse<SoundVerb>(words[0], ignoreCase: true, out var verb) || char.IsDigit(words[0][0]))
            return false;
        var rest = words.AsSpan(1);
        if (rest.Length > 0 && rest[0] == "bus" && verb is SoundVerb.Stop or SoundVerb.Pause or SoundVerb.Resume)
        {
            verb += SoundVerb.StopBus - SoundVerb.Stop;
            rest = rest[1..];
        }
        var takesValue = verb is SoundVerb.State or SoundVerb.Switch or SoundVerb.Set;
        if (rest.Length < (takesValue ? 2 : verb == SoundVerb.Music ? 0 : 1) || rest.Length > (takesValue ? 3 : 2))
            return false;
        var number = -1f;
        if (rest.Length == (takesValue ? 3 : 2) && !float.TryParse(rest[^1], System.Globalization.CultureInfo.InvariantCulture, out number))
            return false;
        action = new SoundAction(verb, rest.Length > 0 ? rest[0] : "", takesValue ? rest[1] : "", number);
        return true;
    }

    /// <summary>Returns the duration in seconds, or the given default.</summary>
    internal float Seconds(float usual) => Number < 0 ? usual : Number / 1000;
}
