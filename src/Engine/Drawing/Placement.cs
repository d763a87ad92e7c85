using System.Runtime.InteropServices;

namespace Engine.Drawing;

/// <summary>One of many copies of a mesh, in 40 bytes. Turn is the rotation about the vertical axis in degrees.</summary>
[StructLayout(LayoutKind.Sequential)]
public record struct Placement(Vector3 Position, Vector3 Scale, float Turn, Color32 First, Color32 Second, uint Seed = 0)
{
    public Placement(Vector3 position, float turn = 0, float scale = 1) : this(position, new Vector3(scale), turn, White, White) { }

    static Color32 White => new(255, 255, 255);
}
