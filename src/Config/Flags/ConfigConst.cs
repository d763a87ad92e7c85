using System.Collections.Frozen;
using System.Reflection;

namespace Veyra.Config;

public static partial class ConfigConst
{
    static readonly FrozenDictionary<string, int> flags = typeof(GameplayFlag)
        .GetFields(BindingFlags.Public | BindingFlags.Static)
        .ToFrozenDictionary(field => field.Name, field => (int)field.GetRawConstantValue()!);

    /// The number of a flag, written with points or underscores and in any case; -1 when there is none.
    public static int parse_GameplayFlag_from_str(string val) => flags.GetValueOrDefault(val.ToUpper().Replace('.', '_'), -1);
}
