namespace Veyra.Rules.Interaction;

/// <summary>What flags decide: which actions a thing offers, and to whom.</summary>
public static class FlagRules
{
    /// <summary>Tells whether somebody or something has all flags that a row includes, and none that it excludes.</summary>
    public static bool Fits<T>(T owner, Func<T, int, bool> has, List<int> include, List<int> exclude)
    {
        foreach (var flag in include)
            if (!has(owner, flag))
                return false;
        foreach (var flag in exclude)
            if (has(owner, flag))
                return false;
        return true;
    }
}
