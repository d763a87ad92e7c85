using System.Diagnostics;
using System.Text.Json;
using System.Text.Json.Nodes;

/// <summary>Times what standing things cost the server while 64 players walk among them.</summary>
static class StandingThings
{
    const int Count = 5000, Rounds = 3, Seconds = 10, FramesPerSecond = 30;

    internal static async Task Run()
    {
        var more = With(Count, "Standing.json");
        var (few, many) = (double.MaxValue, double.MaxValue);
        for (var round = 0; round < Rounds; round++)
        {
            few = Math.Min(few, await Measure(Packages));
            many = Math.Min(many, await Measure(more));
        }
        Directory.Delete(more, recursive: true);
        Console.WriteLine($"The server needs {few:0.00} ms of processor time a frame, and {many - few:0.00} ms more (< 1 ms) with "
            + $"{Count} more things that stand still");
    }

    static string Packages { get; } = Path.Combine(AppContext.BaseDirectory, "../../../packages");

    /// <summary>
    /// Returns a new folder with the files that the server reads. One of its lists has <paramref name="count"/> additional entries.
    /// </summary>
    internal static string With(int count, string list)
    {
        var folder = Directory.CreateTempSubdirectory("veyra-things").FullName;
        foreach (var file in Directory.GetFiles(Packages, "*.*"))
            File.Copy(file, Path.Combine(folder, Path.GetFileName(file)));
        File.WriteAllText(Path.Combine(folder, list), Fill(File.ReadAllText(Path.Combine(Packages, list)), count));
        return folder;
    }

    /// <summary>Adds entries at random places of the city.</summary>
    static string Fill(string list, int count)
    {
        var all = JsonNode.Parse(list)!.AsArray();
        var own = all.Select(static one => one!.Deserialize<JsonObject>()!).ToArray();
        var random = new Random(1);
        for (var i = 0; i < count; i++)
        {
            var next = (JsonObject)own[i % own.Length].DeepClone();
            next["Number"] = 100_000 + i;
            next["X"] = own[random.Next(own.Length)]["X"]!.GetValue<float>();
            next["Z"] = own[random.Next(own.Length)]["Z"]!.GetValue<float>();
            all.Add(next);
        }
        return all.ToJsonString();
    }

    /// <summary>Returns the milliseconds of a server frame.</summary>
    static async Task<double> Measure(string packages)
    {
        using var city = await CityServer.Start(packages: packages);
        var used = city.Used;
        var time = Stopwatch.StartNew();
        await city.Walk(Seconds);
        return (city.Used - used).TotalMilliseconds / (time.Elapsed.TotalSeconds * FramesPerSecond);
    }
}
