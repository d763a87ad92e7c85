namespace Content;

/// <summary>
/// Makes assets by code. A recipe runs again when its library was rebuilt or one of its sources has changed. Recipes run in parallel,
/// possibly on another thread each time; the same sources must give the same bytes.
/// </summary>
public interface IRecipe
{
    /// <summary>Files and folders that the recipe reads, relative to content/.</summary>
    IEnumerable<string> Sources => [];

    /// <summary>Everything else on which the result depends, such as a version of something outside of content/.</summary>
    string Version => "";

    void Make(IOutput output);
}
