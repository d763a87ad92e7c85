namespace Content.Steps;

/// <summary>Accepts files that only a recipe reads.</summary>
sealed class RecipeStep(params string[] endings) : IStep
{
    public string[] Endings => endings;

    public int Version => 0;

    public void Cook(SourceFile file, IOutput output) { }
}
