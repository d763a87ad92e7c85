using System.Diagnostics;
using System.Text.Json;
using System.Text.Json.Nodes;

/// Times what things that stand still cost the server while 64 walk among them.
static class StandingThings
{
    const int Count = 5000, Rounds = 3, Seconds = 10, FramesPerSecond = 30;

    internal static async Task Run()
    {
        var packages = Path.Combine(AppContext.BaseDirectory, "../../../packages");
        var more = Directory.CreateTempSubdirectory("veyra-things").FullName;
        foreach (var table in Directory.GetFiles(packages, "*.bytes"))
            File.Copy(table, Path.Combine(more, Path.GetFileName(table)));
        File.WriteAllText(Path.Combine(more, "Standing.json"), Fill(File.ReadAllText(Path.Combine(packages, "Standing.json"))));
        var (few, many) = (double.MaxValue, double.MaxValue);
        for (var round = 0; round < Rounds; round++)
        {
            few = Math.Min(few, await Measure(packages));
            many = Math.Min(many, await Measure(more));
        }
        Directory.Delete(more, recursive: true);
        Console.WriteLine($"The server needs {few:0.00} ms of processor time a frame, and {many - few:0.00} ms more (< 1 ms) with "
            + $"{Count} more things that stand still");
    }

    /// As many more, all over the city.
    static string Fill(string list)
    {
        var all = JsonNode.Parse(list)!.AsArray();
        var own = all.Select(static one => one!.Deserialize<JsonObject>()!).ToArray();
        var random = new Random(1);
        for (var i = 0; i < Count; i++)
        {
            var next = (JsonObject)own[i % own.Length].DeepClone();
            next["Number"] = 100_000 + i;
            next["X"] = own[random.Next(own.Length)]["X"]!.GetValue<float>();
            next["Z"] = own[random.Next(own.Length)]["Z"]!.GetValue<float>();
            all.Add(next);
        }
        return all.ToJsonString();
    }

    /// Milliseconds.
    static async Task<double> Measure(string packages)
    {
        using var city = await CityServer.Start(packages: packages);
        var used = city.Used;
        var time = Stopwatch.StartNew();
        await city.Walk(Seconds);
        return (city.Used - used).TotalMilliseconds / (time.Elapsed.TotalSeconds * FramesPerSecond);
    }
}
