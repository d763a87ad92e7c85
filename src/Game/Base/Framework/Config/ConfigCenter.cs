using Veyra.Config;

namespace Veyra.Base.Framework;

/// <summary>Makes the configuration tables load from the asset packages.</summary>
public static class ConfigCenter
{
    public static void Init() => ConfigLoader.RegLoader(OnLoader);

    /// <summary>
    /// Returns the bytes of a table, or null while the packages can't be read yet. Throws if the packages don't contain the file.
    /// </summary>
    public static byte[]? OnLoader(string fileName)
    {
        if (!LoaderManager.IsInstanced || Define.projectType == EProjectType.Editor)
            return null;
        return LoaderManager.LoadRawFileSync($"Config/Data/{fileName}", LoaderManager.GetCurrentPackage().Name)
            ?? throw new FileNotFoundException($"The asset packages don't contain the table Config/Data/{fileName}.");
    }
}
