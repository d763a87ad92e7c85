using System.Collections;
using Veyra.Protocol;

namespace Veyra.Server.World;

/// All features, and which of them answers what.
sealed class Features : IEnumerable<Feature>
{
    readonly Dictionary<Type, Feature> all;
    readonly Dictionary<(ModuleCmd, ushort), Answer> answers;

    internal Features(GameServer server)
    {
        all = typeof(Feature).Assembly.GetTypes().Where(static type => type.IsSubclassOf(typeof(Feature)))
            .OrderBy(static type => type.Name, StringComparer.Ordinal)
            .ToDictionary(static type => type, type => (Feature)Activator.CreateInstance(type, server)!);
        answers = all.Values.SelectMany(static feature => feature.Answers).ToDictionary();
    }

    /// Null for what isn't offered yet.
    internal Answer? To(in MessageHeader asked) => answers.GetValueOrDefault(((ModuleCmd)asked.Module, asked.Command));

    internal T Get<T>() where T : Feature => (T)all[typeof(T)];

    public IEnumerator<Feature> GetEnumerator() => all.Values.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
