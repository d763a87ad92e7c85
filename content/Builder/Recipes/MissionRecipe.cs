using Content.Missions;
using Content.Tables;
using Engine.Assets;

namespace Content.Recipes;

/// <summary>Cooks the files in content/Missions: one mission at a time for the game, and all together for the server.</summary>
sealed class MissionRecipe(string root) : IRecipe
{
    const string Folder = "Missions", Vehicles = "Config/Tables/VehicleBase.csv", Items = "Config/Tables/Item.csv";

    const string Spoken = "Lines_";

    string MapTexts => Path.Combine(root, "src/Game/Play/Map/Map.texts");

    string Content => Path.Combine(root, "content");

    public IEnumerable<string> Sources => [Folder, Vehicles, Items, MapTexts];

    /// <summary>
    /// The recipe must also run again when the streets change, which are in another library, or the game's code, which may have other
    /// fields then.
    /// </summary>
    public string Version => $"{typeof(City.Maps.CityMap).Module.ModuleVersionId} {Check.Version}";

    public void Make(IOutput output)
    {
        var places = new PlaceNames(File.ReadAllText(MapTexts));
        foreach (var place in places.Nameless)
            output.Fault(Path.GetRelativePath(Content, MapTexts), 0, $"the place '{place}' has no text here");
        var names = new MissionNames(places,
            Column(Vehicles, "prefab").Select(Path.GetFileNameWithoutExtension)!, Column(Items, "guid"));
        var missions = new Dictionary<int, string>();
        foreach (var file in Directory.EnumerateFiles(Path.Combine(Content, Folder), "*.mission.json").Order(StringComparer.Ordinal))
        {
            var path = $"{Folder}/{Path.GetFileName(file)}";
            try
            {
                var mission = new MissionSource(path, File.ReadAllBytes(file), names, output);
                if (!missions.TryAdd(mission.Number, mission.Cook()))
                    output.Fault(path, 1, $"another mission also has the number {mission.Number}");
            }
            catch (DataException exception)
            {
                output.Fault(path, exception.Line, exception.Fault);
            }
        }
        AddLines(output);
        output.AddText("Config/Data/Missions.json", $"[{string.Join(",\n", missions.Values)}]");
    }

    /// <summary>
    /// Adds the spoken lines. They are texts with keys such as "Lines_1203", the third line of talk 12. The name before the colon decides
    /// on the voice.
    /// </summary>
    void AddLines(IOutput output)
    {
        var spoken = new SortedDictionary<int, (string Voice, string Speaker)>();
        foreach (var file in Directory.EnumerateFiles(Path.Combine(Content, Folder), "*.texts"))
            foreach (var (line, cells) in Csv.Read(File.ReadAllText(file)))
                if (cells[0].StartsWith(Spoken, StringComparison.Ordinal))
                    if (int.TryParse(cells[0].AsSpan(Spoken.Length), out var number) && number > 100)
                    {
                        var speaker = cells[^1].Split(':')[0];
                        spoken[number] = (City.Maps.CityNames.IsWoman(speaker) ? "Talk_Woman" : "Talk_Man", speaker);
                    }
                    else
                        output.Fault($"{Folder}/{Path.GetFileName(file)}", line, $"'{cells[0]}' has no number such as 1203");
        output.AddTable("LinesTemplate", "id,audioEventId,time\n"
            + string.Concat(spoken.Select(static line => $"{line.Key},{line.Value.Voice},0\n")));
        output.AddTable("LinesPackage", "id,name,linesTemplateIdHead,linesTemplateIdTail,linesVoiceType\n"
            + string.Concat(spoken.GroupBy(static line => line.Key / 100).Select(static talk =>
                $"{talk.Key},{talk.First().Value.Speaker},{talk.First().Key},{talk.Last().Key},VoiceNormal\n")));
    }

    IEnumerable<string> Column(string table, string name)
    {
        var rows = Csv.Read(File.ReadAllText(Path.Combine(Content, table))).Select(static row => row.Cells).ToArray();
        var column = rows[0].IndexOf(name);
        return rows.Skip(1).Where(row => row.Count > column).Select(row => row[column]);
    }
}
