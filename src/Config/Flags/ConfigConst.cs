using System.Collections.Frozen;
using System.Reflection;

namespace Veyra.Config;

public static partial class ConfigConst
{
    static readonly FrozenDictionary<string, int> flags = typeof(GameplayFlag)
        .GetFields(BindingFlags.Public | BindingFlags.Static)
        .ToFrozenDictionary(field => field.Name, field => (int)field.GetRawConstantValue()!);

    /// <summary>
    /// Returns the number of a flag, or -1 if there is none. The name may contain dots or underscores and be in any case.
    /// </summary>
    public static int parse_GameplayFlag_from_str(string val) => flags.GetValueOrDefault(val.ToUpper().Replace('.', '_'), -1);
}
