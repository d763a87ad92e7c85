namespace Content;

/// Makes assets by code. It runs again when its own library was compiled anew or one of its sources changed,
/// beside other recipes and possibly on another thread each time; the same sources must give the same bytes.
public interface IRecipe
{
    /// Files and folders below content/ that it reads.
    IEnumerable<string> Sources => [];

    /// Anything else on which the result depends, such as a version of something outside of content/.
    string Version => "";

    void Make(IOutput output);
}
