namespace Content;

/// <summary>Finds the folder of the sources, which is above the running program.</summary>
static class ProjectFolder
{
    public static string Find()
    {
        var folder = new DirectoryInfo(AppContext.BaseDirectory);
        while (!Directory.Exists(Path.Combine(folder.FullName, "content/Builder")))
            folder = folder.Parent
                ?? throw new DirectoryNotFoundException($"There is no folder 'content' with the builder above {AppContext.BaseDirectory}.");
        return folder.FullName;
    }
}
