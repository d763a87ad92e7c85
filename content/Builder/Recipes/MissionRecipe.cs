using Content.Missions;
using Engine.Assets;

namespace Content.Recipes;

/// Makes of each file in content/Missions what the game shows, and of all together what the server plays.
sealed class MissionRecipe(string root) : IRecipe
{
    const string Folder = "Missions", Vehicles = "Config/Tables/VehicleBase.csv", Items = "Config/Tables/Item.csv";

    string MapTexts => Path.Combine(root, "src/Game/Play/Map/Map.texts");

    string Content => Path.Combine(root, "content");

    public IEnumerable<string> Sources => [Folder, Vehicles, Items, MapTexts];

    /// The streets lie in another library, and another program may have other fields.
    public string Version => $"{typeof(City.Maps.CityMap).Module.ModuleVersionId} {Check.Version}";

    public void Make(IOutput output)
    {
        var names = new MissionNames(new PlaceNames(File.ReadAllText(MapTexts)), Column(Vehicles, "prefab").Select(Path.GetFileNameWithoutExtension)!,
            Column(Items, "guid"));
        var missions = new Dictionary<int, string>();
        foreach (var file in Directory.EnumerateFiles(Path.Combine(Content, Folder), "*.mission.json").Order(StringComparer.Ordinal))
        {
            var path = $"{Folder}/{Path.GetFileName(file)}";
            try
            {
                var mission = new MissionSource(path, File.ReadAllBytes(file), names, output);
                if (!missions.TryAdd(mission.Number, mission.Cook()))
                    output.Fault(path, 1, $"another mission has the number {mission.Number}, too");
            }
            catch (DataException exception)
            {
                output.Fault(path, exception.Line, exception.Fault);
            }
        }
        output.AddText("Config/Data/Missions.json", $"[{string.Join(",\n", missions.Values)}]");
    }

    IEnumerable<string> Column(string table, string name)
    {
        var rows = Csv.Read(File.ReadAllText(Path.Combine(Content, table))).Select(static row => row.Cells).ToArray();
        var column = rows[0].IndexOf(name);
        return rows.Skip(1).Where(row => row.Count > column).Select(row => row[column]);
    }
}
