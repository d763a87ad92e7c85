namespace Engine.Sound.Mixing;

/// One thing that an event does: a verb, what it is about, and for most verbs the milliseconds that it takes.
public readonly record struct SoundAction(SoundVerb Verb, string Target, string Value, float Number)
{
    /// As "play step", "stop bus Radio 300", "state Weather Rain", "set Speed 0.5 200", "music login", "music".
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

    /// In seconds, unless the action says nothing about it.
    internal float Seconds(float usual) => Number < 0 ? usual : Number / 1000;
}
