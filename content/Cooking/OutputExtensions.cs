using System.Text;
using Engine.Assets;
using Engine.Drawing;

namespace Content;

public static class OutputExtensions
{
    public static void AddText(this IOutput output, string address, string text, string kind = "text") =>
        output.Add(address, kind, Encoding.UTF8.GetBytes(text));

    public static void AddMesh(this IOutput output, string address, MeshData mesh) =>
        output.Add(address, MeshFile.Kind, MeshFile.Write(mesh));

    /// <summary>
    /// Adds a level of detail that is shown from a distance in metres on. Warns if it has more triangles than are visible there.
    /// </summary>
    public static void AddLevel(this IOutput output, string address, MeshData mesh, float from)
    {
        if (DetailLimits.FindFault(mesh, from) is { } fault)
            output.Warn(address, fault);
        output.AddMesh(address, mesh);
    }

    /// <summary>Adds a texture with its smaller sizes. Rows run from top to bottom; pixels are RGBA.</summary>
    public static void AddTexture(this IOutput output, string address, int width, int height, byte[] pixels,
        TextureUse use = TextureUse.Picture) =>
        output.Add(address, TextureFile.Kind, TextureFile.Write(width, height, PixelLevels.Make(width, height, pixels), use));
}
