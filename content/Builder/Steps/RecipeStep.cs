namespace Content.Steps;

/// Files that a recipe reads.
sealed class RecipeStep(params string[] endings) : IStep
{
    public string[] Endings => endings;

    public int Version => 0;

    public void Cook(SourceFile file, IOutput output) { }
}
