using System.Diagnostics;
using Content;

// Makes the game's files from all that lies in content/. With --fresh it forgets what it made before.
var root = new DirectoryInfo(AppContext.BaseDirectory);
while (!Directory.Exists(Path.Combine(root.FullName, "content/Builder")))
    root = root.Parent ?? throw new DirectoryNotFoundException($"There is no folder 'content' with the builder above {AppContext.BaseDirectory}.");

var clock = Stopwatch.StartNew();
var cooked = Path.Combine(root.FullName, "artifacts/content");
var packages = Path.Combine(root.FullName, "artifacts/packages");
var build = new ContentBuild(Path.Combine(root.FullName, "content"), cooked, Menu.Steps, Menu.Recipes);
if (build.Run(args.Contains("--fresh")) || !Directory.Exists(packages))
    new Packer(cooked, packages).Run();
foreach (var fault in build.Faults)
    Console.Error.WriteLine($"content/{fault}");
if (build.MadeCount > 0 || build.Faults.Count > 0)
    Console.WriteLine($"Content: {build.MadeCount} of {build.JobCount} made in {clock.Elapsed.TotalSeconds:0.0} s, faults: {build.Faults.Count}");
return build.Faults.Count == 0 ? 0 : 1;
