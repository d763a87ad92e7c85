using System.Numerics;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Content.Recipes;
using Content;
using Engine.Animation;
using Engine.Assets;
using Engine;

namespace BuilderTests;

public class GameContentTests
{
    /// <summary>Every file can be built, and every asset that a file names exists.</summary>
    [Fact]
    public void The_games_content_builds_without_faults()
    {
        Build();

        int[] holdTheBody = [0, 3, 6, 7, 8, 9, 10, 11, 12, 13, 15, 16, 19, 21];
        Assert.Equal(holdTheBody, Enumerable.Range(0, 24).Where(layer => Layers.Collide(layer, Layers.Find("Player"))));
    }

    /// <summary>The builder checks the keys in documents and tables; this test checks those in the program.</summary>
    [Fact]
    public void Every_key_of_the_program_has_a_text()
    {
        var keys = TextRecipe.Files(Root).SelectMany(static file => Csv.Read(File.ReadAllText(file))).Select(static row => row.Cells[0])
            .ToHashSet();
        var named = Directory.GetFiles(Path.Combine(Root, "src/Game"), "*.cs", SearchOption.AllDirectories)
            .SelectMany(static file =>
                Regex.Matches(File.ReadAllText(file), """(?<!\$)["]#([^"\n]*[\u4e00-\u9fff][^"\n]*)"|Phrase\.Of\("([^"]+)["]"""))
            .Select(static match => (match.Groups[1].Value + match.Groups[2].Value).Replace("\\n", "\n")).ToHashSet();
        Assert.InRange(named.Count, 50, int.MaxValue);
        Assert.Empty(named.Except(keys));
    }

    /// <summary>
    /// Each job in the phone's app must have the name of the work that it starts, and must promise the same pay as that work, without tips.
    /// </summary>
    [Fact]
    public void Jobs_on_the_phone_match_their_work()
    {
        var work = Directory.GetFiles(Path.Combine(Root, "content/Missions"), "*.mission.json")
            .Select(static file => JsonNode.Parse(File.ReadAllText(file),
                documentOptions: new() { CommentHandling = JsonCommentHandling.Skip })!)
            .ToDictionary(static file => $"{file["missionID"]}",
                static file => ($"{file["missionProperties"]!["missionName"]}", PayOf(file)));
        var pizza = Rows("DeliveryPizza").First();
        work["0"] = (pizza["name"], int.Parse(pizza["money"]) * int.Parse(pizza["randomNum"]));
        Assert.All(Rows("WorkApp"), job => Assert.Equal(work[job["taskId"]], (job["workName"], int.Parse(job["workReward"]))));

        static int PayOf(JsonNode mission) => (int)mission["reward"]!["money"]! + mission["stages"]!.AsArray()
            .SelectMany(static stage => stage!["completionConditions"]?.AsArray() ?? []).Where(static goal => goal!["RewardNumber"] != null)
            .Sum(static goal => (int)goal!["RewardNumber"]!
                * goal["AreaConfigs"]!.AsArray().Sum(static area => (int)area!["RandomCount"]!));

        static IEnumerable<Dictionary<string, string>> Rows(string table)
        {
            var rows = Csv.Read(File.ReadAllText(Path.Combine(Root, $"content/Config/Tables/{table}.csv"))).Select(static row => row.Cells);
            return rows.Skip(1).Select(row => rows.First().Zip(row).ToDictionary(static cell => cell.First, static cell => cell.Second));
        }
    }

    /// <summary>
    /// The builder only knows the fields that hold assets. This test checks every text that looks like an address. Sounds of things and
    /// timelines must be in a sound bank.
    /// </summary>
    [Fact]
    public void All_addresses_and_sounds_in_the_content_exist()
    {
        var built = Build();
        var assets = Catalogue.Read(Path.Combine(built, Catalogue.FileName));
        string[] sounding = ["AudioEvents", "EnableEvents", "DisableEvents", "EnterEvents", "ExitEvents", "startEvents", "endEvents"];
        var named = new Dictionary<string, string>();
        var heard = new Dictionary<string, string>();
        var sounds = assets.Values.Where(static asset => asset.Address.StartsWith("Config/AudioConfig/"))
            .SelectMany(asset => DataNode.Parse(File.ReadAllBytes(Path.Combine(built, asset.Hash))).Members)
            .Where(static member => member.Name is "Sounds" or "Events").SelectMany(static member => member.Value.Members)
            .Select(static sound => sound.Name).ToHashSet(StringComparer.OrdinalIgnoreCase);
        foreach (var asset in assets.Values.Where(asset => asset.Kind is "data" or "template" or "material"))
            Walk(DataNode.Parse(File.ReadAllBytes(Path.Combine(built, asset.Hash))), asset.Address);
        foreach (var table in Directory.GetFiles(Path.Combine(Root, "content/Config/Tables"), "*.csv"))
            foreach (var cell in File.ReadLines(table).SelectMany(static line => line.Split(',', '|')))
                Notice(cell, Path.GetFileName(table));

        Assert.True(named.Count > 500);
        Assert.True(heard.Count > 3);
        Assert.Empty(heard.Where(entry => !sounds.Contains(entry.Key)).Select(entry => $"{entry.Value} plays {entry.Key}"));
        Assert.Empty(named.Where(entry => !assets.ContainsKey(entry.Key)).Select(entry => $"{entry.Value} names {entry.Key}"));

        void Walk(DataNode node, string file)
        {
            Notice(node.Text, file);
            foreach (var item in node.Items)
                Walk(item, file);
            foreach (var (name, value) in node.Members)
                if (name == "meshGUID" && value.Text != "")
                    Notice($"Scene/City/Mesh/{value.Text}.asset", file);
                else if (sounding.Contains(name))
                    foreach (var sound in value.Items)
                        heard.TryAdd(sound.Text, file);
                else if (name == "materialGUID")
                    foreach (var material in value.Items)
                        Notice($"Scene/City/Material/{material.Text}.mat", file);
                else
                    Walk(value, file);
        }

        void Notice(string text, string file)
        {
            if (Regex.IsMatch(text,
                @"^[A-Z]\w*(/[^/:\n]+)+\.(prefab|asset|mat|mesh|clip|png|jpg|sign|uxml|css|otf|ttf|opus|physicMaterial)$"))
                named.TryAdd(text, file);
        }
    }

    /// <summary>
    /// No bone turns over between two frames, not even in a blow, and hips change their direction gently. Jumps may be harder than steps.
    /// </summary>
    [Fact]
    public void Animations_have_no_sudden_jumps()
    {
        var built = Build();
        var clips = Catalogue.Read(Path.Combine(built, Catalogue.FileName)).Values
            .Where(static asset => asset.Kind == ClipFile.Kind && asset.Address.StartsWith("People/")).ToArray();
        Assert.True(clips.Length > 40);
        var jerks = new List<string>();
        foreach (var asset in clips)
        {
            using var file = File.OpenRead(Path.Combine(built, asset.Hash));
            var clip = ClipFile.Read(file, asset.Address);
            var count = 0;
            for (var frame = 1; frame < clip.FrameCount; frame++)
            {
                for (var bone = 0; bone < clip.Bones.Length; bone++)
                {
                    var likeness = Math.Abs(Quaternion.Dot(clip.Rotations[(frame - 1) * clip.Bones.Length + bone],
                        clip.Rotations[frame * clip.Bones.Length + bone]));
                    if (2 * MathF.Acos(Math.Min(likeness, 1)) * Angles.ToDegrees is > 75 and var turn && count++ == 0)
                        jerks.Add($"{asset.Address}: {clip.Bones[bone]} turns by {turn:0} degrees before frame {frame}");
                }
                if (frame > 1 && (clip.Places[frame] - 2 * clip.Places[frame - 1] + clip.Places[frame - 2]).Length() is var jerk
                    && jerk > (clip.IsLooping ? 0.03f : 0.1f))
                    jerks.Add($"{asset.Address}: the hips jerk by {jerk:0.000} m before frame {frame}");
            }
        }
        Assert.True(jerks.Count == 0, string.Join('\n', jerks));
    }

    internal static string Root
    {
        get
        {
            var root = new DirectoryInfo(AppContext.BaseDirectory);
            while (!Directory.Exists(Path.Combine(root!.FullName, "content/Builder")))
                root = root.Parent;
            return root.FullName;
        }
    }

    /// <summary>Builds the game's content and returns its folder.</summary>
    internal static string Build()
    {
        var built = Path.Combine(Root, "artifacts/content");
        var build = new ContentBuild(Path.Combine(Root, "content"), built, Menu.Steps, Menu.Recipes);
        build.Run();
        Assert.Empty(build.Faults);
        return built;
    }
}
