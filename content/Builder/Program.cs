using System.Diagnostics;
using Content.Screens;
using Content;

// Cooks and packs everything in content/. With --fresh it ignores the results of earlier builds.
var root = ProjectFolder.Find();
if (args is ["--draft", var screen])
{
    Console.WriteLine($"Drafted {ScreenDraft.Write(Path.Combine(root, "content"), screen)}. Its layout can be designed now.");
    return 0;
}

var clock = Stopwatch.StartNew();
var cooked = Path.Combine(root, "artifacts/content");
var packages = Path.Combine(root, "artifacts/packages");
var build = new ContentBuild(Path.Combine(root, "content"), cooked, Menu.Steps, Menu.Recipes);
using (new ProgressLine(() => build.Progress.Percent is { } percent ? $"Content: {percent} %" : ""))
{
    build.Run(args.Contains("--fresh"));
    // Packs even if nothing was made: another process may have made the content.
    new Packer(cooked, packages).Run();
}
foreach (var fault in build.Faults)
    Console.Error.WriteLine($"content/{fault}");
foreach (var warning in build.Warnings.Order(StringComparer.Ordinal))
    Console.Error.WriteLine($"Heavy: {warning}");
if (build.MadeCount > 0 || build.Faults.Count > 0)
    Console.WriteLine($"Content: {build.MadeCount} of {build.JobCount} made in {clock.Elapsed.TotalSeconds:0.0} s, "
        + $"faults: {build.Faults.Count}");
return build.Faults.Count == 0 ? 0 : 1;
