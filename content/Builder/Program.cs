using System.Diagnostics;
using Content;

// Makes the game's files from all that lies in content/. With --fresh it forgets what it made before.
var root = new DirectoryInfo(AppContext.BaseDirectory);
while (!Directory.Exists(Path.Combine(root.FullName, "content/Builder")))
    root = root.Parent ?? throw new DirectoryNotFoundException($"There is no folder 'content' with the builder above {AppContext.BaseDirectory}.");

var clock = Stopwatch.StartNew();
var build = new ContentBuild(Path.Combine(root.FullName, "content"), Path.Combine(root.FullName, "artifacts", "content"), Menu.Steps, Menu.Recipes);
build.Run(args.Contains("--fresh"));
foreach (var fault in build.Faults)
    Console.Error.WriteLine($"content/{fault}");
if (build.MadeCount > 0 || build.Faults.Count > 0)
    Console.WriteLine($"Content: {build.MadeCount} of {build.JobCount} made in {clock.Elapsed.TotalSeconds:0.0} s, {build.Faults.Count} faults");
return build.Faults.Count == 0 ? 0 : 1;
