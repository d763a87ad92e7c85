/*
 * Renders the crowd on the CPU, once, while the constructor runs: it numbers the combinations of
 * figure, outfit and pose, then skins and rasterises them in parallel into one shared byte array,
 * which becomes the texture of Material. The bytes hold surface slot, brightness, alpha and normal
 * instead of finished colours. Afterwards PictureOf repeats the numbering to find a person's
 * picture, so the two must change together.
 */
using Engine.Drawing;

namespace CitySim.Crowd;

/// <summary>
/// Draws small pictures of all figures in all clothes, from eight sides and in several poses, for people far away. Afar.glsl describes
/// their layout, and adds colour and light.
/// </summary>
sealed class PeopleAfar
{
    const int Width = 20, Height = 36, Sides = 8, InRow = 16;
    /// <summary>
    /// A picture spans 20 * 0.054 = 1.08 m and reaches about 1.9 m above the ground, or double that
    /// when wide.
    /// </summary>
    const float Pixel = 0.054f, BelowGround = 0.04f;

    /// <summary>Flag in a picture's number for pictures with pixels of twice the size.</summary>
    const uint Wide = 1 << 16;

    /// <summary>Height in metres of the head below which a person is lying and needs a wider picture.</summary>
    const float Lying = 0.7f;

    readonly int[] firstOfFigure;
    readonly bool[] isWide;
    readonly byte[] pixels;

    /// <summary>
    /// Draws the pictures of all figures into one texture. <paramref name="poses"/> contains, for each figure, the bones of each pose.
    /// </summary>
    internal PeopleAfar(CrowdCatalogue catalogue, Matrix4x4[][][] poses)
    {
        var head = Array.IndexOf(catalogue.Bones, "Head");
        var offset = catalogue.Figures[0].Outfits[0].Levels[0].Mesh.Data.BoneOffsets[head];
        // The poses of the first figure decide for all figures, so each figure needs the same
        // poses in the same order.
        isWide = Array.ConvertAll(poses[0], pose => Vector3.Transform(-offset.Translation, pose[head]).Y < Lying);
        var ofPerson = isWide.Length;
        firstOfFigure = new int[catalogue.Figures.Length];
        var count = 0;
        for (var figure = 0; figure < catalogue.Figures.Length; figure++)
        {
            firstOfFigure[figure] = count;
            count += catalogue.Figures[figure].Outfits.Length * ofPerson;
        }
        var rows = (count + InRow - 1) / InRow;
        pixels = new byte[BytesOfRow * rows * Height];
        for (var figure = 0; figure < catalogue.Figures.Length; figure++)
        {
            var (first, outfits, moments) = (firstOfFigure[figure], catalogue.Figures[figure].Outfits, poses[figure]);
            // The tasks write to one array without a lock, which works because each picture number
            // has its own rectangle and Fill clips to it.
            Parallel.For(0, outfits.Length * ofPerson, i =>
                Draw(outfits[i / ofPerson].Levels[^1].Mesh.Data, moments[i % ofPerson],
                    first + i, isWide[i % ofPerson] ? Pixel * 2 : Pixel));
        }
        var material = new Material("Afar") { IsTwoSided = true };
        var figures = new Texture(InRow * Sides * Width, rows * Height, "people afar") { IsSharp = true };
        figures.Give(pixels, 0);
        material.Values.Set("_Figures", figures);
        Material = material;
        pixels = [];
    }

    internal Material Material { get; }

    /// <summary>
    /// With 5 poses and a figure that starts at 30, outfit 2 in pose 3 is 30 + 2 * 5 + 3 = 43, or
    /// 65579 if wide. Numbers must stay below 65536, or they run into the flag.
    /// </summary>
    internal uint PictureOf(in PedestrianSkinComponent skin, int moment) =>
        (uint)(firstOfFigure[skin.Figure] + skin.Outfit * isWide.Length + moment) | (isWide[moment] ? Wide : 0);

    static int BytesOfRow => InRow * Sides * Width * 4;

    void Draw(MeshData mesh, Matrix4x4[] pose, int picture, float pixel)
    {
        var places = new Vector3[mesh.Vertices.Length];
        var normals = new Vector3[mesh.Vertices.Length];
        for (var i = 0; i < places.Length; i++)
        {
            var weights = mesh.Weights[i];
            var blended = pose[weights.Bone0] * (weights.Weight0 / 255f) + pose[weights.Bone1] * (weights.Weight1 / 255f)
                + pose[weights.Bone2] * (weights.Weight2 / 255f) + pose[weights.Bone3] * (weights.Weight3 / 255f);
            places[i] = Vector3.Transform(mesh.Vertices[i].Position, blended);
            normals[i] = Vector3.TransformNormal(mesh.Vertices[i].Normal, blended);
        }
        var nearest = new float[Width * Height];
        var seen = new Vector3[places.Length];
        for (var side = 0; side < Sides; side++)
        {
            Array.Fill(nearest, float.MinValue);
            var (sin, cos) = MathF.SinCos(side * MathF.Tau / Sides);
            // Side 0 is seen from +Z and side 2 from +X. X and Y become pixels, with Y pointing
            // down; Z stays in metres and grows towards the viewer, so the greatest depth wins.
            for (var i = 0; i < places.Length; i++)
                seen[i] = new Vector3((places[i].Z * sin - places[i].X * cos) / pixel + Width / 2f,
                    Height - (places[i].Y + BelowGround) / pixel, places[i].X * sin + places[i].Z * cos);
            // Picture 17 from side 3 starts at byte 1 * 36 * 10240 + (1 * 8 + 3) * 80 = 369520.
            var corner = picture / InRow * Height * BytesOfRow + (picture % InRow * Sides + side) * Width * 4;
            for (var i = 0; i < mesh.Indices.Length; i += 3)
            {
                var (a, b, c) = (mesh.Indices[i], mesh.Indices[i + 1], mesh.Indices[i + 2]);
                Fill((seen[a], seen[b], seen[c]), (normals[a], normals[b], normals[c]), mesh.Vertices[a], nearest, corner);
            }
        }
    }

    /// <summary>Rasterises a triangle into a picture, testing the centres of the pixels.</summary>
    void Fill((Vector3, Vector3, Vector3) places, (Vector3 A, Vector3 B, Vector3 C) normals, in Vertex vertex, float[] nearest, int corner)
    {
        var (a, b, c) = places;
        // Pixel centres lie at x + 0.5, so an extent from 3.2 to 4.4 becomes 2.7 to 3.9 and leaves
        // only column 3.
        var from = Vector3.Min(a, Vector3.Min(b, c)) - new Vector3(0.5f);
        var to = Vector3.Max(a, Vector3.Max(b, c)) - new Vector3(0.5f);
        var (left, right) = (Math.Max((int)MathF.Ceiling(from.X), 0), Math.Min((int)MathF.Floor(to.X), Width - 1));
        var (top, bottom) = (Math.Max((int)MathF.Ceiling(from.Y), 0), Math.Min((int)MathF.Floor(to.Y), Height - 1));
        // Most triangles are so small that they cover no pixel centre.
        if (left > right || top > bottom)
            return;
        // The sign depends on the winding but cancels out in the shares below, so triangles facing
        // either way are drawn.
        var area = Cross(b - a, c - a);
        if (MathF.Abs(area) < 1e-6f)
            return;
        var color = vertex.Color;
        // The low four bits hold the slot plus 1, which fits up to slot 14, the high four a
        // brightness from 1 to 15. Slot 2 with colour (200, 100, 50) gives 3 | 6 << 4 = 99.
        // Untouched pixels stay 0.
        var made = (byte)(vertex.Surface.Slot + 1 | Math.Max((color.R + color.G * 2 + color.B) / 68, 1) << 4);
        for (var y = top; y <= bottom; y++)
            for (var x = left; x <= right; x++)
            {
                var at = new Vector3(x + 0.5f, y + 0.5f, 0);
                var ofB = Cross(at - a, c - a) / area;
                var ofC = Cross(b - a, at - a) / area;
                var depth = a.Z + (b.Z - a.Z) * ofB + (c.Z - a.Z) * ofC;
                if (ofB < 0 || ofC < 0 || ofB + ofC > 1 || depth < nearest[y * Width + x])
                    continue;
                nearest[y * Width + x] = depth;
                var normal = Vector3.Normalize(normals.A * (1 - ofB - ofC) + normals.B * ofB + normals.C * ofC);
                var turn = MathF.Atan2(normal.X, normal.Z) / MathF.Tau;
                var pixel = corner + y * BytesOfRow + x * 4;
                pixels[pixel] = made;
                pixels[pixel + 1] = color.A;
                // Adding 1 before the remainder avoids negative turns: a normal along -X has
                // -0.25, which becomes 0.75 and is stored as 191.
                pixels[pixel + 2] = (byte)((turn + 1) % 1 * 255);
                pixels[pixel + 3] = (byte)((normal.Y + 1) / 2 * 255);
            }

        static float Cross(Vector3 a, Vector3 b) => a.X * b.Y - a.Y * b.X;
    }
}
