using System.Collections.Concurrent;

namespace Soundscape;

/// Makes all that is heard.
public sealed class SoundRecipe : IRecipe
{
    internal static IEnumerable<Sound> All =>
    [
        .. Music.All, .. Stations.All, .. Surroundings.All, .. Calls.All, .. Things.All, .. Vehicles.All, .. Motors.All, .. Bodies.All, .. Voices.All, .. Clicks.All,
        .. Flights.All, .. Weapons.All,
    ];

    public void Make(IOutput output) => ForEach(sound => sound.Write(output));

    /// A clip, or takes of it.
    public static bool Has(string clip) => All.Any(sound => sound.Name == clip || sound.Name == clip + "_0");

    /// The longest come first and each worker takes one at a time, so that none ends long after the others.
    internal static void ForEach(Action<Sound> act) =>
        Parallel.ForEach(Partitioner.Create(All, EnumerablePartitionerOptions.NoBuffering), act);
}
