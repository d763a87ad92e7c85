/*
 * Makes the clips and meshes of pedestrians and a catalogue that refers to them by path. Make
 * calls MakeFigure for each figure while it fills the catalogue, so clips and meshes reach the
 * output before the catalogue does. For each level of detail, MakeFigure makes every piece once,
 * OnBody ties it to bones, and Join merges the pieces of an outfit into one mesh. Paths are put
 * together both where meshes are added and where the catalogue names them, so the two must change
 * together.
 */
using System.Text.Json;
using People.Faces;

namespace People.Crowd;

/// <summary>Makes the pedestrians: each outfit as one mesh, and the colours that people wear.</summary>
public sealed class CrowdRecipe : IRecipe
{
    const string Folder = "People/Crowd";

    /// <summary>
    /// The levels of detail: the distance in metres up to which each is shown, and the share of triangles that bodies and faces keep.
    /// Beyond the last distance people are pictures. The last level only casts shadows.
    /// </summary>
    static readonly (float Until, float Detail, float Face)[] levels = 
        [(6, .7f, .99f), (8.5f, .22f, .5f), (14, .095f, .3f), (32, .032f, .07f), (0, .012f, 0)];

    public void Make(IOutput output)
    {
        // As many as the calls of Finish in MakeFigure: five levels times the outfits of both
        // figures.
        output.Expect(levels.Length * (Strangers.Of(Figure.Man).Length + Strangers.Of(Figure.Woman).Length));
        // Bones and parents of the man stand for both figures, so Figure must give both the same
        // bones in the same order. The colours are 96 people with seven each, 672 in all, followed
        // by the uniforms.
        output.AddText("People/Crowd.asset", JsonSerializer.Serialize(new Dictionary<string, object>
        {
            ["$type"] = "CrowdCatalogue",
            ["Bones"] = Figure.Man.Bones.Select(static bone => bone.Name),
            ["Parents"] = Figure.Man.Bones.Select(static bone => bone.Parent),
            ["Figures"] = new[] { MakeFigure(output, Figure.Man), MakeFigure(output, Figure.Woman) },
            ["Colors"] = CrowdColors.Draw(96).Concat(CrowdColors.Uniforms.SelectMany(static colors => colors))
                .Select(static color => $"#{color:X6}"),
            ["Uniforms"] = CrowdColors.Uniforms.Length,
            ["ColorsOfPerson"] = (int)Slot.Soles,
            ["Shadow"] = new[] { new { Mesh = "City/Cars/Shadow.asset", Until = 26, Material = "City/Cars/Shadow.mat" } },
        }), "data");
    }

    static object MakeFigure(IOutput output, Figure figure)
    {
        var people = Strangers.Of(figure);
        var choreography = new Choreography(figure);
        foreach (var clip in new[]
        {
            choreography.Chat(), choreography.SitDown(), choreography.Flee(),
            choreography.Listen(), choreography.Laugh(), choreography.Wait(),
            choreography.Browse(), choreography.Aim(), choreography.RunAiming(), choreography.Reload(),
            Boarding.LeanOut(figure, new Recorder(figure)),
        })
            output.Add($"{Folder}/{figure.Name}/{clip.Name}.clip", ClipFile.Kind, ClipFile.Write(clip));
        // Outfits can share pieces. A name that came twice would make ToDictionary throw below.
        var worn = people.SelectMany(static pieces => pieces).Distinct();
        foreach (var (level, (_, detail, face)) in levels.Index())
        {
            var tailor = new Tailor(figure, detail);
            var faces = new FaceMaker(figure, face).Pieces().ToDictionary(static piece => piece.Name, static piece => piece.Make);
            // Pieces are made on several threads with one tailor, so their makers must bear being
            // called at the same time. A maker from faces goes before one of the tailor.
            var made = worn.AsParallel().Select(piece => (Name: piece,
                Mesh: OnBody(figure, piece, faces.TryGetValue(piece, out var make) ? make() : Tailor.Pieces[piece](tailor))))
                .ToDictionary(static piece => piece.Name, static piece => piece.Mesh);
            foreach (var (i, pieces) in people.Index())
            {
                // The last level is only for shadows, so it starts at 0 like the first. The others
                // start where the one before ends: level 2 at 8.5 metres.
                output.AddLevel($"{Folder}/{figure.Name}/{i}.{level}.mesh",
                    Join(figure, pieces.Select(piece => made[piece]), grown: level == levels.Length - 1 ? .014f : 0),
                    from: level == 0 || level == levels.Length - 1 ? 0 : levels[level - 1].Until);
                output.Finish();
            }
        }
        // Clips under Folder are those written above, so the names must match. The last level is
        // left out of Levels and given as Caster.
        return new
        {
            Ragdoll = $"Config/CharacterCustomizeConfig/RagdollColliderData{(figure.IsWoman ? "_Female" : "")}.asset",
            Clips = new[]
            {
                $"People/{figure.Name}/Idle.clip", $"People/{figure.Name}/Walk.clip", $"People/{figure.Name}/Jog.clip",
                $"{Folder}/{figure.Name}/Chat.clip", $"{Folder}/{figure.Name}/SitOnBench.clip",
                $"People/{figure.Name}/Die.clip", $"{Folder}/{figure.Name}/Flee.clip", $"{Folder}/{figure.Name}/Listen.clip",
                $"{Folder}/{figure.Name}/Laugh.clip", $"{Folder}/{figure.Name}/Wait.clip", $"{Folder}/{figure.Name}/Browse.clip",
                $"People/{figure.Name}/SitStandardDriver.clip", $"People/{figure.Name}/Stagger1.clip",
                $"{Folder}/{figure.Name}/Aim.clip", $"{Folder}/{figure.Name}/RunAiming.clip",
                $"{Folder}/{figure.Name}/LeanOut.clip", $"{Folder}/{figure.Name}/Reload.clip", $"People/{figure.Name}/AirStand.clip",
            },
            Outfits = people.Select((_, i) => new
            {
                Levels = levels.SkipLast(1)
                    .Select((entry, level) => new { Mesh = $"{Folder}/{figure.Name}/{i}.{level}.mesh", entry.Until }),
                Caster = $"{Folder}/{figure.Name}/{i}.{levels.Length - 1}.mesh",
            }),
        };
    }

    /// <summary>Returns a piece in the space of the body. Pieces that hang on one bone are made in the space of that bone.</summary>
    static MeshData OnBody(Figure figure, string name, MeshData piece)
    {
        // Pieces with weights are taken to be in the space of the body already.
        if (piece.Weights.Length > 0)
            return piece;
        var bone = figure.Bones.ToList()
            .FindIndex(bone => bone.Name == (name.StartsWith("Eyes/", StringComparison.Ordinal) ? "Eyes" : "Head"));
        // Bones at rest are unrotated, so adding the joint is enough and normals stay as they are.
        // Each vertex follows this one bone with the full weight of 255.
        return new MeshData
        {
            Vertices = [.. piece.Vertices.Select(vertex => vertex with { Position = vertex.Position + figure.Bones[bone].Joint })],
            Indices = piece.Indices,
            Weights = [.. Enumerable.Repeat(new BoneWeights((byte)bone, 0, 0, 0, 255, 0, 0, 0), piece.Vertices.Length)],
        };
    }

    /// <summary>
    /// Joins the pieces of a person. With few triangles a mesh lies below the real surface, so it grows by <paramref name="grown"/> metres
    /// to cast a full shadow.
    /// </summary>
    static MeshData Join(Figure figure, IEnumerable<MeshData> pieces, float grown)
    {
        var vertices = new List<Vertex>();
        var indices = new List<uint>();
        var weights = new List<BoneWeights>();
        foreach (var piece in pieces)
        {
            // Indices of a piece count from its own first vertex. If 100 vertices are in the list
            // already, its index 0 becomes 100.
            var first = (uint)vertices.Count;
            vertices.AddRange(piece.Vertices.Select(vertex => vertex with { Position = vertex.Position + (Vector3)vertex.Normal * grown }));
            // Weights run parallel to the vertices, so a piece must bring one for each vertex.
            weights.AddRange(piece.Weights);
            indices.AddRange(piece.Indices.Select(index => first + index));
        }
        // Each offset takes a vertex from the body to the joint of a bone. They keep the order of
        // Bones, to which the weights refer.
        return new MeshData
        {
            Vertices = [.. vertices], Indices = [.. indices], Weights = [.. weights],
            BoneOffsets = [.. figure.Bones.Select(static bone => Matrix4x4.CreateTranslation(-bone.Joint))],
        };
    }
}
