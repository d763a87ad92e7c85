using Veyra.Config;

namespace Veyra.Base.Framework;

/// Lets the tables be read from the asset packages.
public static class ConfigCenter
{
    public static void Init() => ConfigLoader.RegLoader(OnLoader);

    /// None while the packages can't be read yet. A file that they lack is an error for whoever asks.
    public static byte[]? OnLoader(string fileName)
    {
        if (!LoaderManager.IsInstanced || Define.projectType == EProjectType.Editor)
            return null;
        return LoaderManager.LoadRawFileSync($"Config/Data/{fileName}", LoaderManager.GetCurrentPackage().Name)
            ?? throw new FileNotFoundException($"The asset packages hold no table Config/Data/{fileName}.");
    }
}
