using City.Rooms;
using Content.Tables;

namespace Content.Recipes;

/// Tells the game where lifts are, and where they lead.
sealed class LiftRecipe : IRecipe
{
    const string Table = "ClientTp";

    /// The houses lie in another library.
    public string Version => $"{typeof(Lifts).Module.ModuleVersionId} {TableSchema.Version}";

    public void Make(IOutput output) => output.Add($"Config/Data/{TableSchema.FileName(TableSchema.Instance.Find(Table)!)}", "text",
        TableWriter.Write(Table, Lifts.Rows(City.CityRecipe.Size), (line, fault) => output.Fault(Table, line, fault),
            (address, line) => output.Need(address, Table, line)));
}
