/*
 * Turns the interface's quads into instances for the shader and groups neighbours with equal
 * texture and target into runs.
 */
using System.Runtime.InteropServices;

namespace Engine.Drawing;

public sealed partial class FramePacket
{
    internal readonly List<InterfaceInstance> InterfacePieces = [];
    internal readonly List<InterfaceRun> InterfaceRuns = [];

    internal RenderTarget? Backdrop;
    internal float BackdropBlur;

    internal void Copy(List<InterfaceQuad> quads)
    {
        // Clear leaves these two lists alone, so they are emptied here.
        InterfacePieces.Clear();
        InterfaceRuns.Clear();
        foreach (ref readonly var quad in CollectionsMarshal.AsSpan(quads))
        {
            // Only the last run is compared, which keeps the drawing order: textures A, A, B, A
            // give runs of 2, 1 and 1.
            if (InterfaceRuns.Count > 0 && InterfaceRuns[^1] is var run && run.Texture == quad.Texture && run.Target == quad.Target)
                InterfaceRuns[^1] = run with { Count = run.Count + 1 };
            else
                InterfaceRuns.Add(new InterfaceRun(quad.Texture, quad.Target, quad.Target?.Version ?? 0, InterfacePieces.Count, 1));
            InterfacePieces.Add(new InterfaceInstance(quad));
        }
    }
}
