using System.Diagnostics;

namespace FlowTests;

static class FlowContent
{
    internal static string Root { get; } = FindRoot();

    /// Brings the content up to date and gives its folder.
    internal static string Build()
    {
        using (var builder = Process.Start(Path.Combine(Root, "artifacts/bin/Builder/release/Builder")))
            builder.WaitForExit();
        return Path.Combine(Root, "artifacts/content");
    }

    static string FindRoot()
    {
        var root = AppContext.BaseDirectory;
        while (!File.Exists(Path.Combine(root, "Veyra.slnx")))
            root = Path.GetDirectoryName(root) ?? throw new DirectoryNotFoundException("Run the tests from the project's folder.");
        return root;
    }
}
