/*
 * Finds the project's folder once and has the Builder bring the content up to date there for the
 * tests.
 */
using System.Diagnostics;

namespace FlowTests;

static class FlowContent
{
    internal static string Root { get; } = FindRoot();

    /// <summary>Builds the content if it has changed and ./test hasn't done so, and returns its folder.</summary>
    internal static string Build()
    {
        // If the variable is set, the content is taken as it is.
        if (Environment.GetEnvironmentVariable("CONTENT_IS_BUILT") == null)
        {
            using var builder = Process.Start(Path.Combine(Root, "artifacts/bin/Builder/release/Builder"));
            builder.WaitForExit();
        }
        return Path.Combine(Root, "artifacts/content");
    }

    static string FindRoot()
    {
        var root = AppContext.BaseDirectory;
        // Climbs from the test program's folder to the one with the solution. Above the topmost
        // folder GetDirectoryName returns null, which ends the search with an exception.
        while (!File.Exists(Path.Combine(root, "Veyra.slnx")))
            root = Path.GetDirectoryName(root) ?? throw new DirectoryNotFoundException("Run the tests from the project's folder.");
        return root;
    }
}
