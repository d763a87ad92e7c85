using System.IO.Hashing;
using Engine.Assets;

namespace Content;

/// <summary>
/// Writes the results of one job into the target folder. Each file is named after its hash. If the job has no source file, faults name the
/// address of the asset.
/// </summary>
sealed class JobOutput(string target, string key, string? source, Progress progress) : IOutput
{
    readonly Lock door = new();

    public Result Result { get; } = new(key, [], []);

    public List<Fault> Faults { get; } = [];

    public List<string> Warnings { get; } = [];

    /// <summary>Returns true if the file exists with its full size. After a power failure it may be shorter.</summary>
    public static bool IsWhole(string path, long size) => new FileInfo(path) is { Exists: true } file && file.Length == size;

    public void Add(string address, string kind, ReadOnlySpan<byte> bytes)
    {
        new Check(source ?? address, this).Read(kind, bytes);
        var hash = Convert.ToHexStringLower(XxHash128.Hash(bytes));
        var path = Path.Combine(target, hash);
        if (!IsWhole(path, bytes.Length))
        {
            var half = $"{path}.{Guid.NewGuid():N}";
            File.WriteAllBytes(half, bytes);
            File.Move(half, path, overwrite: true);
        }
        lock (door)
            Result.Assets.Add(new AssetInfo(address, kind, bytes.Length, hash));
    }

    public void Need(string address, string path, int line)
    {
        lock (door)
            Result.Needs.Add((address, path, line));
    }

    public void Fault(string path, int line, string text)
    {
        lock (door)
            Faults.Add(new Fault(path, line, text));
    }

    public void Warn(string address, string text)
    {
        lock (door)
            Warnings.Add($"{address}: {text}");
    }

    public void Expect(int parts) => progress.Expect(parts);

    public void Finish() => progress.Finish();
}
