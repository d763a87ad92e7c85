namespace Veyra.Rules.Interaction;

/// <summary>Checks flags that decide which actions an object offers and to whom.</summary>
public static class FlagRules
{
    /// <summary>Returns whether the owner has all included flags and none of the excluded ones.</summary>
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
