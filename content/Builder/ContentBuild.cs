/*
 * Turns source files and recipes into jobs, runs them in parallel and joins their results into one
 * catalogue. Run first holds the folder lock, defines the layers and reads the memory of the last
 * build. Do then keeps or remakes each result, in two passes, because recipes and steps can
 * themselves make sources that need cooking. Workers share results, found and made, which is why
 * these are concurrent collections and an interlocked counter. Collect checks the joined results
 * only after both passes, and files that no result refers to are deleted last.
 */
using System.Collections.Concurrent;
using System.IO.Hashing;
using System.Text;
using Engine.Assets;

namespace Content;

/// <summary>Cooks all content into the folder that the game reads. Files that haven't changed since the last build are kept.</summary>
sealed class ContentBuild(string content, string target, IStep[] steps, IRecipe[] recipes)
{
    /// <summary>
    /// Keyed by job name: the relative path of a file, the type name of a recipe or the address of
    /// a made source.
    /// </summary>
    readonly ConcurrentDictionary<string, Result> results = new();
    readonly ConcurrentBag<Fault> found = [];
    int made;

    /// <summary>
    /// Stays empty until Run has collected the results, then holds the faults sorted by path and
    /// line.
    /// </summary>
    public List<Fault> Faults { get; private set; } = [];

    /// <summary>Warnings about assets that were made in this run.</summary>
    public ConcurrentBag<string> Warnings { get; } = [];

    public Progress Progress { get; } = new();

    public int JobCount => results.Count;

    /// <summary>
    /// Counts jobs that ran, including those that failed; kept results don't count.
    /// </summary>
    public int MadeCount => made;

    public void Run(bool fresh = false)
    {
        var start = DateTime.UtcNow;
        Directory.CreateDirectory(target);
        // Held until Run returns, so that no other build writes the memory or deletes files in
        // this folder meanwhile.
        using var door = FolderLock.Take(target);
        DefineLayers();
        var memory = Path.Combine(target, "memory");
        // With nothing known, no key can match and every job runs.
        var known = fresh ? [] : Memory.Read(memory);

        // Recipes start first, because they take longest.
        var jobs = recipes.Select(recipe => (Func<Job?>)(() => PrepareRecipe(recipe)))
            .Concat(ListSources().Select(path => (Func<Job?>)(() => PrepareFile(path))));
        // Without buffering, workers take jobs one by one in the listed order. Preparing, which
        // reads and hashes the files, also happens on the workers.
        Parallel.ForEach(Partitioner.Create(jobs, EnumerablePartitionerOptions.NoBuffering), prepare => Do(prepare(), known));
        // The array is complete before the second pass adds to results. Sources made during that
        // pass are not cooked in turn.
        var sources = results.Values.SelectMany(static result => result.Assets).Where(static asset => asset.Kind == IOutput.Source)
            .ToArray();
        Parallel.ForEach(sources, asset => Do(PrepareMade(asset), known));

        // Must come before the faults are sorted, because Collect adds faults of its own.
        var assets = Collect();
        Faults = [.. found.OrderBy(fault => fault.Path, StringComparer.Ordinal).ThenBy(fault => fault.Line)];
        var catalogue = Path.Combine(target, Catalogue.FileName);
        // Comparing the counts notices a deleted source: with 10 known results and 9 now, nothing
        // was made, yet the catalogue must lose an entry.
        if (made > 0 || known.Count != results.Count || !File.Exists(catalogue))
        {
            Catalogue.Write(catalogue, assets.Values.Where(static asset => asset.Kind != IOutput.Source));
            Memory.Write(memory, results);
        }
        // The catalogue gets the time at which the build started, because it contains all sources that are older than that.
        File.SetLastWriteTimeUtc(catalogue, start);
        // Made sources are kept here although the catalogue omits them, because the next build
        // looks for their files before it reuses a result.
        OldFiles.Delete(target, [Catalogue.FileName, "memory", FolderLock.FileName, .. assets.Values.Select(asset => asset.Hash)]);
    }

    /// <summary>Defines the layers, which templates refer to by name. Faults in their file are reported by its own step.</summary>
    public void DefineLayers()
    {
        const string name = "Layers.asset.json";
        var path = Path.Combine(content, name);
        if (!File.Exists(path))
            return;
        try
        {
            var asset = DataAsset.Read(File.ReadAllBytes(path), new Check(path, new JobOutput(target, "", path, Progress)), out var fill);
            fill();
            if (asset is LayerTable table)
                table.Define();
            else
                found.Add(new Fault(name, 1, "the layers must be a LayerTable"));
        }
        catch (DataException)
        {
        }
    }

    /// <summary>
    /// Runs a job, unless its result is up to date. A job that fails runs again in the next build; until then the game keeps its last
    /// result.
    /// </summary>
    void Do(Job? job, Dictionary<string, Result> known)
    {
        // Prepare has already recorded the fault for a file without a step.
        if (job == null)
            return;
        var last = known.GetValueOrDefault(job.Name);
        // A matching key isn't enough: if one file is missing or has the wrong size, the job runs
        // again.
        if (last?.Key == job.Key && last.Assets.All(asset => JobOutput.IsWhole(Path.Combine(target, asset.Hash), asset.Size)))
        {
            results[job.Name] = last;
            return;
        }
        Interlocked.Increment(ref made);
        var output = new JobOutput(target, job.Key, job.Source, Progress);
        try
        {
            job.Make(output);
        }
        catch (DataException exception)
        {
            output.Fault(job.Name, exception.Line, exception.Fault);
        }
        catch (Exception exception)
        {
            output.Fault(job.Name, 0, exception is IOException or InvalidDataException or FormatException ? exception.Message
                : exception.ToString());
        }
        foreach (var fault in output.Faults)
            found.Add(fault);
        foreach (var warning in output.Warnings)
            Warnings.Add(warning);
        // The empty key never equals that of a job, so the next build tries again. Without a last
        // result, whatever the job added before it failed is kept.
        results[job.Name] = output.Faults.Count == 0 ? output.Result : (last ?? output.Result) with { Key = "" };
    }

    Job? PrepareFile(string path)
    {
        // The bytes that are hashed are also the ones cooked, so a file saved in between can't get
        // a key that belongs to other content.
        var bytes = File.ReadAllBytes(Path.Combine(content, path));
        return Prepare(path, Convert.ToHexStringLower(XxHash128.Hash(bytes)), () => bytes);
    }

    /// <summary>Prepares the step for a file that a recipe has made.</summary>
    Job? PrepareMade(AssetInfo source) => Prepare(source.Address, source.Hash, () => File.ReadAllBytes(Path.Combine(target, source.Hash)));

    Job? Prepare(string path, string hash, Func<byte[]> read)
    {
        // The longest matching ending wins: for Layers.asset.json, '.asset.json' (11) would beat
        // '.json' (5). If nothing matches, all lengths are 0 and MaxBy still returns a step, hence
        // the check below.
        var step = steps.MaxBy(step => step.Endings.Where(path.EndsWith).Select(ending => ending.Length).DefaultIfEmpty().Max())!;
        if (!step.Endings.Any(path.EndsWith))
        {
            found.Add(new Fault(path, 0, "the builder has no step for files of this kind"));
            return null;
        }
        // Raising the version of a step changes the keys of all its files, so they are cooked
        // again.
        return new Job(path, $"{step.GetType().Name}.{step.Version}.{hash}", path,
            output => step.Cook(new SourceFile(path, read()), output));
    }

    Job PrepareRecipe(IRecipe recipe)
    {
        var type = recipe.GetType();
        var hash = new XxHash128();
        hash.Append(Encoding.UTF8.GetBytes($"{type.Module.ModuleVersionId} {MeshFile.Version} {TextureFile.Version} {recipe.Version}"));
        // The hash depends on the order of its input, so the files are sorted rather than taken as
        // the file system lists them.
        foreach (var path in recipe.Sources.Select(source => Path.Combine(content, source)).SelectMany(ListFiles)
            .Order(StringComparer.Ordinal))
        {
            // The relative path makes a renamed file change the key, while moving the whole
            // content folder doesn't.
            hash.Append(Encoding.UTF8.GetBytes(Path.GetRelativePath(content, path)));
            hash.Append(File.ReadAllBytes(path));
        }
        return new Job(type.Name, Convert.ToHexStringLower(hash.GetCurrentHash()), null, recipe.Make);
    }

    /// <summary>Returns all files below content/, except for those of projects and for files without an extension.</summary>
    IEnumerable<string> ListSources() =>
        from entry in Directory.EnumerateFileSystemEntries(content)
        where File.Exists(entry) || !Directory.EnumerateFiles(entry, "*.csproj").Any()
        from path in ListFiles(entry)
        where Path.HasExtension(path) && !path.EndsWith(".md") && !Path.GetFileName(path).StartsWith('.')
        select Path.GetRelativePath(content, path).Replace('\\', '/');

    static IEnumerable<string> ListFiles(string path) =>
        File.Exists(path) ? [path] : Directory.EnumerateFiles(path, "*", SearchOption.AllDirectories);

    Dictionary<string, AssetInfo> Collect()
    {
        var assets = new Dictionary<string, AssetInfo>();
        // Sorting by job name decides which asset wins when two share an address: the first name
        // keeps it, and the fault names the later one.
        foreach (var (name, result) in results.OrderBy(entry => entry.Key, StringComparer.Ordinal))
            foreach (var asset in result.Assets)
                if (!assets.TryAdd(asset.Address, asset))
                    found.Add(new Fault(name, 0, $"another source makes the asset '{asset.Address}' too"));
        var keys = TextKeys.Read(target, assets);
        // Needs starting with '#' are text keys, all others are asset addresses. An address must
        // not be empty, because its first character is read.
        foreach (var (address, path, line) in results.Values.SelectMany(result => result.Needs))
            if (address[0] == '#' && !keys.Contains(address))
                found.Add(new Fault(path, line, $"the key '{address}' has no text in any .texts file"));
            else if (address[0] != '#' && !assets.ContainsKey(address))
                found.Add(new Fault(path, line, $"there is no asset '{address}'"));
        return assets;
    }
}
