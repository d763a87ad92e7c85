using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Engine.Drawing;

/// <summary>Detects OpenGL drivers that draw with the processor, and adjusts the C library to them.</summary>
static partial class SoftwareRenderer
{
    const int TrimThreshold = -1, MapThreshold = -3;

    static readonly string[] names = ["llvmpipe", "softpipe", "swrast", "Microsoft Basic"];

    internal static bool Draws(GL gl)
    {
        var renderer = gl.GetStringS(StringName.Renderer);
        return Array.Exists(names, name => renderer.Contains(name, StringComparison.OrdinalIgnoreCase));
    }

    /// <summary>
    /// Keeps freed memory in the process. A software renderer uses megabytes per frame, and getting them from the system each time would
    /// take a quarter of the frame.
    /// </summary>
    internal static void KeepMemory()
    {
        if (!OperatingSystem.IsLinux())
            return;
        try
        {
            SetMallocOption(TrimThreshold, 1 << 30);
            SetMallocOption(MapThreshold, 1 << 25);
        }
        catch (EntryPointNotFoundException)
        {
            // This C library doesn't have the option, so nothing is changed.
        }
    }

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int SetMallocOption(int option, int value);
}
