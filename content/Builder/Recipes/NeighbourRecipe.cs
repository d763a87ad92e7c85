using System.Globalization;
using City.Maps;
using City.Neighbours;
using Content.Tables;
using Engine.Assets;

namespace Content.Recipes;

/// <summary>Writes the tables of the neighbours, with their looks, their homes and the paths on which they walk.</summary>
sealed class NeighbourRecipe(string content) : IRecipe
{
    const string Parts = "Config/Tables/AvatarPart.csv";

    public IEnumerable<string> Sources => [Parts];

    /// <summary>
    /// The recipe must also run again when the people, the streets or the table schema change, which are in other libraries.
    /// </summary>
    public string Version => $"{typeof(CityMap).Module.ModuleVersionId} {TableSchema.Version}";

    public void Make(IOutput output)
    {
        var rows = Csv.Read(File.ReadAllText(Path.Combine(content, Parts))).Select(static row => row.Cells).ToArray();
        var columns = new[] { "id", "partType", "model", "gender" }.Select(name => rows[0].IndexOf(name)).ToArray();
        output.AddTable("Npc", NeighbourTables.People([.. rows.Skip(1).Where(row => row.Count == rows[0].Count).Select(row =>
            (Number(row[columns[0]]), row[columns[1]], row[columns[2]], Number(row[columns[3]])))]));
        output.AddTable("Dancer", NeighbourTables.Dancers());
        const int size = City.CityRecipe.Size;
        var (homes, lanes, covers) = NeighbourTables.Homes(size);
        output.AddTable("InitNpc", homes);
        output.Add("Config/Traffic/VehicleNetTest/walk_traffic.json", "text", lanes);
        output.Add("Config/Data/walk_traffic.json", "text", lanes);
        output.AddText("Config/Data/City.covers", covers);
    }

    static int Number(string cell) => int.Parse(cell, CultureInfo.InvariantCulture);
}
