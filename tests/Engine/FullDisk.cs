using System.Runtime.InteropServices;

namespace EngineTests;

/// <summary>
/// Simulates a full disk: until this object is disposed, the process can't write beyond the given number of bytes in any file.
/// </summary>
sealed partial class FullDisk : IDisposable
{
    const int LargestFile = 1, LimitReached = 25;
    const nint Ignore = 1;

    readonly Limit before;

    public FullDisk(ulong room)
    {
        Signal(LimitReached, Ignore);
        GetLimit(LargestFile, out before);
        SetLimit(LargestFile, before with { Now = room });
    }

    public void Dispose() => SetLimit(LargestFile, before);

    [LibraryImport("libc", EntryPoint = "signal")]
    private static partial nint Signal(int number, nint answer);

    [LibraryImport("libc", EntryPoint = "getrlimit")]
    private static partial int GetLimit(int what, out Limit limit);

    [LibraryImport("libc", EntryPoint = "setrlimit")]
    private static partial int SetLimit(int what, in Limit limit);

    record struct Limit(ulong Now, ulong Most);
}
