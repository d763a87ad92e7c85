using City.Rooms;
using Content.Tables;

namespace Content.Recipes;

/// <summary>Writes the table of the lifts in houses.</summary>
sealed class LiftRecipe : IRecipe
{
    /// <summary>The recipe must also run again when the houses or the table schema change, which are in other libraries.</summary>
    public string Version => $"{typeof(Lifts).Module.ModuleVersionId} {TableSchema.Version}";

    public void Make(IOutput output) => output.AddTable("ClientTp", Lifts.Rows(City.CityRecipe.Size));
}
