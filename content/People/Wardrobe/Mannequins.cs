/*
 * Bakes posed, dressed figures into meshes that need no bones. Make sets a posture, Place turns it
 * into one matrix for each bone, and Move applies these to the vertices of all pieces, which are
 * collected in a single mesh. Add does this for each entry of the table and writes the results.
 */
using People.Moves;

namespace People.Wardrobe;

/// <summary>Makes the mannequins in shop windows. Each wears real clothes and is one mesh, without a face and with skin of cloth.</summary>
static class Mannequins
{
    const float Detail = .7f;

    /// <summary>
    /// The name serves both as the file name and as the key by which Make finds its entry, so it
    /// must be unique.
    /// </summary>
    static readonly (string Name, Figure Figure, string[] Pieces, Action<Posture> Pose)[] all =
    [
        ("InJacket", Figure.Man, ["Jacket", "Trousers"], static posture =>
        {
            posture.Right.Wrist = new Vector3(.27f, 1.02f, .06f);
            posture.HeadTurn = new Vector3(0, -16, 0);
        }),
        ("InCoat", Figure.Woman, ["Coat", "Trousers"], static posture =>
        {
            (posture.HipsTurn, posture.SpineTurn) = (new Vector3(0, 0, 4), new Vector3(0, 0, -7));
            posture.Left.Wrist = new Vector3(-.25f, .97f, .05f);
            posture.HeadTurn = new Vector3(-4, 20, 5);
        }),
    ];

    /// <summary>
    /// Mannequins are made in parallel. Each call of Make has its own recorder, tailor and lists,
    /// but the output is shared and gets calls from several threads.
    /// </summary>
    internal static void Add(IOutput output) =>
        Parallel.ForEach(all, mannequin => output.AddMesh($"People/Mannequins/{mannequin.Name}.mesh", Make(mannequin.Name)));

    internal static MeshData Make(string name)
    {
        var (_, figure, pieces, pose) = all.First(mannequin => mannequin.Name == name);
        var recorder = new Recorder(figure);
        var posture = recorder.Standing();
        pose(posture);
        // This must follow the pose, since the amount is worked out from the finished posture, and
        // precede Place, which reads the height of the hips.
        posture.Hips.Y -= recorder.Puppet.Sink(posture);
        var bones = Place(figure, posture, recorder.Puppet.Take(posture));
        var tailor = new Tailor(figure, Detail);
        var vertices = new List<Vertex>();
        var indices = new List<uint>();
        foreach (var piece in pieces.Append("Hands").Append("Shoes")
            .Select(piece => Tailor.Pieces[piece](tailor)).Append(tailor.BareHead()))
        {
            // Indices go first, while the count still excludes this piece: after a piece of 100
            // vertices, index 0 of the next becomes 100.
            indices.AddRange(piece.Indices.Select(index => index + (uint)vertices.Count));
            vertices.AddRange(piece.Vertices.Select((vertex, i) => Move(vertex, piece.Weights[i], bones)));
        }
        return new MeshData { Vertices = [.. vertices], Indices = [.. indices] };
    }

    /// <summary>Returns the matrices that move the body from rest into the posture.</summary>
    static Matrix4x4[] Place(Figure figure, Posture posture, Quaternion[] turns)
    {
        // Parents must come before their children in the list of bones, because a child reads its
        // parent's finished matrix.
        var places = new Matrix4x4[turns.Length];
        for (var i = 0; i < turns.Length; i++)
        {
            var bone = figure.Bones[i];
            var parent = bone.Parent < 0 ? Matrix4x4.CreateTranslation(posture.Hips) : places[bone.Parent];
            // Applied from left to right: the joint moves to the origin, the bone turns there,
            // goes back, and then follows its parent. Without turns or a shift of the hips, the
            // body stays at rest.
            places[i] = Matrix4x4.CreateTranslation(-bone.Joint) * Matrix4x4.CreateFromQuaternion(turns[i])
                * Matrix4x4.CreateTranslation(bone.Joint)
                * parent;
        }
        return places;
    }

    static Vertex Move(in Vertex vertex, in BoneWeights weights, Matrix4x4[] bones)
    {
        // Weights are bytes that must add up to 255; 204 and 51 count as .8 and .2. Any other sum
        // would scale the vertex towards or away from the origin.
        var matrix = (bones[weights.Bone0] * weights.Weight0 + bones[weights.Bone1] * weights.Weight1
            + bones[weights.Bone2] * weights.Weight2
            + bones[weights.Bone3] * weights.Weight3) * (1f / 255);
        // Blended rotations shorten a normal, so it is brought back to length one.
        return vertex with
        {
            Position = Vector3.Transform(vertex.Position, matrix),
            Normal = Vector3.Normalize(Vector3.TransformNormal(vertex.Normal, matrix)),
        };
    }
}
