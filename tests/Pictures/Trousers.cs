using People.Body;
using People.Wardrobe;
using PicturesTests.Walking;
using Xunit;

namespace PicturesTests;

/// <summary>
/// Each kind of trousers from behind: standing, running, sitting, and astride a motorbike. The legs stay apart. The clothes of distant
/// people have no gaps.
/// </summary>
public class Trousers : PeoplePicture
{
    static readonly (string Piece, int Part)[] kinds = [("Trousers", 3), ("Joggers", 26), ("WideTrousers", 21), ("Shorts", 9)];

    protected override void Build()
    {
        ShowGround(size: 300);
        Camera.FieldOfView = 16;
    }

    protected override Picture Take()
    {
        var moments = new List<Picture>();
        foreach (var (isMan, clip, moment, up) in new[]
            { (false, "Idle", 0, 0), (true, "Sprint", .1f, 0), (true, "SitOnBench", .5f, .4f), (false, "SitSaddleDriver", 0, 0) })
        {
            var middle = new Vector3(0, 0, moments.Count * 50);
            for (var i = 0; i < kinds.Length; i++)
                Dress(Show(isMan ? "Leo" : "Mina", middle + new Vector3(i * .62f - .93f, up, 0), 0, clip, moment), isMan,
                    isMan ? [14125, 15100 + kinds[i].Part, 16102] : [14225, 15200 + kinds[i].Part, 16202]);
            LookFrom(middle + new Vector3(1, .7f, -5), middle + new Vector3(0, .5f, 0));
            Stage.Pass(1);
            moments.Add(Graphics.Read().Resized(640, 360));
        }
        return Sheet.Of(moments, 2);
    }

    /// <summary>Below the seat no triangle joins the legs, and no cloth follows the other leg, near the camera and far away.</summary>
    [Fact]
    public void Each_leg_moves_alone()
    {
        var faults = new List<string>();
        foreach (var figure in new[] { Figure.Man, Figure.Woman })
            foreach (var detail in new[] { 1, .25f, .13f })
                foreach (var (piece, _) in kinds)
                {
                    var mesh = Tailor.Pieces[piece](new Tailor(figure, detail));
                    var seat = figure["RightThigh"].Joint.Y - .14f;
                    var joined = mesh.Indices.Select(index => mesh.Vertices[index].Position).Chunk(3).Count(corners =>
                        corners.Max(static corner => corner.Y) < seat && corners.Min(static corner => corner.X) < 0
                        && corners.Max(static corner => corner.X) > 0);
                    var dragged = mesh.Vertices.Zip(mesh.Weights).Count(corner => corner.First.Position.Y < seat
                        && BonesOf(corner.Second).Any(bone => figure.Bones[bone].Joint.X * corner.First.Position.X < 0));
                    if (joined + dragged > 0)
                        faults.Add($"{figure.Name}'s {piece}, detail {detail}: {joined} triangles join the legs, "
                            + $"{dragged} corners follow the other leg");
                }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>
    /// Compares the right leg of distant passers-by with the exact one, from the sole to the hip: nowhere is it less than a quarter as deep
    /// from front to back.
    /// </summary>
    [Fact]
    public void Distant_legs_have_no_gaps()
    {
        const float afar = .032f;
        var faults = new List<string>();
        foreach (var figure in new[] { Figure.Man, Figure.Woman })
            foreach (var (trousers, _) in kinds)
            {
                var (exact, coarse) = (Leg(1), Leg(afar));
                for (var height = .02f; height < figure["RightThigh"].Joint.Y; height += .02f)
                    if (Depth(coarse, height) / Depth(exact, height) is < .25f and var share)
                        faults.Add($"{figure.Name}'s {trousers}, {height:0.00} m: {share:0%}");

                MeshData[] Leg(float detail) =>
                    [.. new[] { trousers, "Shoes" }.Select(piece => Tailor.Pieces[piece](new Tailor(figure, detail)))];
            }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>The sleeves of distant passers-by reach as far as the exact ones, so that the hands don't float.</summary>
    [Fact]
    public void Distant_sleeves_reach_the_hands()
    {
        const float afar = .032f;
        var faults = new List<string>();
        foreach (var figure in new[] { Figure.Man, Figure.Woman })
            foreach (var top in new[] { "Hoodie", "Shirt", "Jacket", "Coat", "RollNeck", "Polo", "CheckedShirt", "Gilet", "Raincoat" })
            {
                if (Reach(1) - Reach(afar) is > .03f and var gap)
                    faults.Add($"{figure.Name}'s {top}: {gap:0.000} m");

                float Reach(float detail)
                {
                    var forearm = figure["RightForearm"];
                    var way = Vector3.Normalize(forearm.End - forearm.Joint);
                    return Tailor.Pieces[top](new Tailor(figure, detail)).Vertices.Max(vertex =>
                        vertex.Position.X > 0 ? Vector3.Dot(vertex.Position - forearm.Joint, way) : 0);
                }
            }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>Returns the distance between the foremost and the rearmost point of the right side at a height.</summary>
    static float Depth(MeshData[] pieces, float height)
    {
        var (rear, front) = (float.MaxValue, float.MinValue);
        foreach (var piece in pieces)
            foreach (var corners in piece.Indices.Select(index => piece.Vertices[index].Position).Chunk(3))
                foreach (var (a, b) in new[] { (corners[0], corners[1]), (corners[1], corners[2]), (corners[2], corners[0]) })
                    if (a.Y > height != b.Y > height && Vector3.Lerp(a, b, (height - a.Y) / (b.Y - a.Y)) is { X: > 0 } edge)
                        (rear, front) = (MathF.Min(rear, edge.Z), MathF.Max(front, edge.Z));
        return MathF.Max(front - rear, 0);
    }

    static IEnumerable<byte> BonesOf(BoneWeights weights) => new[] { (weights.Bone0, weights.Weight0), (weights.Bone1, weights.Weight1),
        (weights.Bone2, weights.Weight2), (weights.Bone3, weights.Weight3) }.Where(static bone => bone.Item2 > 0)
        .Select(static bone => bone.Item1);
}
