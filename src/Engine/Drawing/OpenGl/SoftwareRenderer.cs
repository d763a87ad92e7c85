using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Engine.Drawing;

/// Where there is no graphics card, the processor draws.
static partial class SoftwareRenderer
{
    const int TrimThreshold = -1, MapThreshold = -3;

    static readonly string[] names = ["llvmpipe", "softpipe", "swrast", "Microsoft Basic"];

    internal static bool Draws(GL gl)
    {
        var renderer = gl.GetStringS(StringName.Renderer);
        return Array.Exists(names, name => renderer.Contains(name, StringComparison.OrdinalIgnoreCase));
    }

    /// It takes megabytes of working memory for each frame. The C library would hand them back to the system every time,
    /// and getting them anew costs a quarter of the frame.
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
            // Other C libraries have no such option.
        }
    }

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int SetMallocOption(int option, int value);
}
