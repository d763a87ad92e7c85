using System.Collections.Concurrent;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Engine.Drawing;

/// <summary>
/// Finds shader files by name. In a checkout it reads the source files and watches them for changes; elsewhere it reads the program's
/// resources.
/// </summary>
public static class ShaderFiles
{
    static readonly List<string> folders = [];
    static readonly List<FileSystemWatcher> watchers = [];
    static readonly ConcurrentDictionary<string, (string Text, string Path)?> known = [];
    static int changes;

    static ShaderFiles()
    {
        var ownFolder = Path.Combine(Path.GetDirectoryName(OwnPath())!, "../Shaders");
        if (Directory.Exists(ownFolder))
            AddFolder(ownFolder);
    }

    /// <summary>Increases when a shader file changes.</summary>
    internal static int Changes => Volatile.Read(ref changes);

    /// <summary>Adds a folder with shaders. Its files replace those of the same name in folders added earlier.</summary>
    public static void AddFolder(string folder)
    {
        folders.Insert(0, Path.GetFullPath(folder));
        known.Clear();
        try
        {
            Watch(folders[0]);
        }
        catch (IOException exception)
        {
            // The operating system limits the number of watched folders.
            Log.Warning($"Changes of shaders in {folders[0]} take effect only at the next start: {exception.Message}");
        }
    }

    static void Watch(string folder)
    {
        var watcher = new FileSystemWatcher(folder, "*.glsl") { NotifyFilter = NotifyFilters.LastWrite | NotifyFilters.FileName };
        watchers.Add(watcher);
        watcher.Changed += (_, _) => Forget();
        watcher.Renamed += (_, _) => Forget();
        watcher.EnableRaisingEvents = true;
    }

    static void Forget()
    {
        known.Clear();
        Interlocked.Increment(ref changes);
    }

    /// <summary>Returns a file's text and path, or null if there is no such file.</summary>
    internal static (string Text, string Path)? Read(string name) => known.GetOrAdd(name, ReadFile);

    static (string Text, string Path)? ReadFile(string name)
    {
        foreach (var folder in folders)
        {
            var path = Path.Combine(folder, name);
            if (File.Exists(path))
                return (File.ReadAllText(path), Path.GetRelativePath(Environment.CurrentDirectory, path));
        }
        using var stream = Assembly.GetExecutingAssembly().GetManifestResourceStream($"Shaders/{name}");
        return stream == null ? null : (new StreamReader(stream).ReadToEnd(), name);
    }

    static string OwnPath([CallerFilePath] string path = "") => path;
}
