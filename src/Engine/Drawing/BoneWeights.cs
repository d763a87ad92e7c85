using System.Runtime.InteropServices;

namespace Engine.Drawing;

/// <summary>The up to four bones that move a vertex. The weights add up to 255.</summary>
[StructLayout(LayoutKind.Sequential)]
public record struct BoneWeights(byte Bone0, byte Bone1, byte Bone2, byte Bone3, byte Weight0, byte Weight1, byte Weight2, byte Weight3);
