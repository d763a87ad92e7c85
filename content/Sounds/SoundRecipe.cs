using System.Collections.Concurrent;

namespace Soundscape;

/// <summary>Makes all sounds of the game.</summary>
public sealed class SoundRecipe : IRecipe
{
    internal static IEnumerable<Sound> All =>
    [
        .. Music.All, .. Stations.All, .. Surroundings.All, .. Interiors.All, .. Calls.All, .. Things.All, .. Vehicles.All, .. Motors.All,
        .. Bodies.All, .. Voices.All, .. Clicks.All, .. Flights.All, .. Weapons.All,
    ];

    public void Make(IOutput output)
    {
        output.Expect(All.Count());
        ForEach(sound =>
        {
            sound.Write(output);
            output.Finish();
        });
    }

    /// <summary>Returns true if a clip exists, either alone or as several variants.</summary>
    public static bool Has(string clip) => All.Any(sound => sound.Name == clip || sound.Name == clip + "_0");

    /// <summary>
    /// Runs an action for all sounds in parallel. The longest come first and each worker takes one at a time, so that all finish at about
    /// the same time.
    /// </summary>
    internal static void ForEach(Action<Sound> act) =>
        Parallel.ForEach(Partitioner.Create(All, EnumerablePartitionerOptions.NoBuffering), act);
}
