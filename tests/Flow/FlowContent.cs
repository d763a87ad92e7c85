using System.Diagnostics;

namespace FlowTests;

static class FlowContent
{
    /// Brings the content up to date and gives its folder.
    internal static string Build()
    {
        var root = AppContext.BaseDirectory;
        while (!File.Exists(Path.Combine(root, "Veyra.slnx")))
            root = Path.GetDirectoryName(root) ?? throw new DirectoryNotFoundException("Run the tests from the project's folder.");
        using (var builder = Process.Start(Path.Combine(root, "artifacts/bin/Builder/release/Builder")))
            builder.WaitForExit();
        return Path.Combine(root, "artifacts/content");
    }
}
