using City.Rooms;
using Content.Tables;

namespace Content.Recipes;

/// <summary>Writes the table of the lifts in houses.</summary>
sealed class LiftRecipe : IRecipe
{
    const string Table = "ClientTp";

    /// <summary>The recipe must also run again when the houses or the table schema change, which are in other libraries.</summary>
    public string Version => $"{typeof(Lifts).Module.ModuleVersionId} {TableSchema.Version}";

    public void Make(IOutput output) => output.Add($"Config/Data/{TableSchema.FileName(TableSchema.Instance.Find(Table)!)}", "text",
        TableWriter.Write(Table, Lifts.Rows(City.CityRecipe.Size), (line, fault) => output.Fault(Table, line, fault),
            (address, line) => output.Need(address, Table, line)));
}
