using People.Body;
using People.Wardrobe;
using PicturesTests.Walking;
using Xunit;

namespace PicturesTests;

/// <summary>Each kind of trousers from behind: standing, running, sitting, and astride a motorbike. The legs stay apart.</summary>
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

    static IEnumerable<byte> BonesOf(BoneWeights weights) => new[] { (weights.Bone0, weights.Weight0), (weights.Bone1, weights.Weight1),
        (weights.Bone2, weights.Weight2), (weights.Bone3, weights.Weight3) }.Where(static bone => bone.Item2 > 0)
        .Select(static bone => bone.Item1);
}
