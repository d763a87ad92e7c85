using System.Text.Json;

namespace People.Crowd;

/// Makes the people in the streets: whole outfits in one mesh each, and the colours that they wear.
public sealed class CrowdRecipe : IRecipe
{
    const string Folder = "People/Crowd";

    /// Metres up to which a level is shown, and the share of triangles that it has.
    static readonly (float Until, float Detail)[] levels = [(5, 1), (14, .25f), (34, .08f), (170, .03f)];

    static readonly string[] men =
    [
        "ShortHair Hoodie Trousers", "ShortHair Shirt Trousers", "ShortHair StripedShirt Shorts", "ShortHair BadgeShirt Trousers",
        "ShortHair Jacket Trousers", "ShortHair Coat Trousers", "Beanie Hoodie Shorts", "Beanie Jacket Trousers", "Cap Shirt Shorts",
        "Cap BadgeShirt Trousers",
    ];

    static readonly string[] women =
    [
        "Bob Hoodie Trousers", "Bun Shirt Skirt", "Bob StripedShirt Trousers", "Bun Jacket Trousers", "Bob Coat Trousers",
        "Bun BadgeShirt Shorts", "Bob Shirt Shorts", "Bun Coat Skirt", "Bob Jacket Skirt", "Beanie Coat Trousers",
    ];

    public void Make(IOutput output)
    {
        output.AddText("People/Crowd.asset", JsonSerializer.Serialize(new Dictionary<string, object>
        {
            ["$type"] = "CrowdCatalogue",
            ["Bones"] = Figure.Man.Bones.Select(static bone => bone.Name),
            ["Parents"] = Figure.Man.Bones.Select(static bone => bone.Parent),
            ["Figures"] = new[] { MakeFigure(output, Figure.Man, men), MakeFigure(output, Figure.Woman, women) },
            ["Colors"] = CrowdColors.Draw(96).Concat(CrowdColors.Uniforms.SelectMany(static colors => colors)).Select(static color => $"#{color:X6}"),
            ["Uniforms"] = CrowdColors.Uniforms.Length,
            ["ColorsOfPerson"] = (int)Slot.Soles,
            ["Shadow"] = new[] { new { Mesh = "City/Cars/Shadow.asset", Until = 26, Material = "City/Cars/Shadow.mat" } },
        }), "data");
    }

    static object MakeFigure(IOutput output, Figure figure, string[] outfits)
    {
        var choreography = new Choreography(figure);
        foreach (var clip in new[]
        {
            choreography.Chat(), choreography.SitDown(), choreography.Flee(), choreography.Listen(), choreography.Laugh(), choreography.Wait(),
            choreography.Browse(),
        })
            output.Add($"{Folder}/{figure.Name}/{clip.Name}.clip", ClipFile.Kind, ClipFile.Write(clip));
        string[] worn = [.. outfits.SelectMany(Pieces).Distinct()];
        foreach (var (level, (_, detail)) in levels.Index())
        {
            var tailor = new Tailor(figure, detail);
            var pieces = worn.AsParallel().ToDictionary(static piece => piece, piece => Tailor.Pieces[piece](tailor));
            foreach (var (i, outfit) in outfits.Index())
                output.AddMesh($"{Folder}/{figure.Name}/{i}.{level}.mesh", Join(figure, Pieces(outfit).Select(piece => pieces[piece])));
        }
        return new
        {
            Ragdoll = $"Config/CharacterCustomizeConfig/RagdollColliderData{(figure.IsWoman ? "_Female" : "")}.asset",
            Clips = new[]
            {
                $"People/{figure.Name}/Idle.clip", $"People/{figure.Name}/Walk.clip", $"People/{figure.Name}/Jog.clip",
                $"{Folder}/{figure.Name}/Chat.clip", $"{Folder}/{figure.Name}/SitOnBench.clip",
                $"People/{figure.Name}/Die.clip", $"{Folder}/{figure.Name}/Flee.clip", $"{Folder}/{figure.Name}/Listen.clip",
                $"{Folder}/{figure.Name}/Laugh.clip", $"{Folder}/{figure.Name}/Wait.clip", $"{Folder}/{figure.Name}/Browse.clip",
                $"People/{figure.Name}/SitStandardDriver.clip",
            },
            Outfits = outfits.Select((_, i) => new
            {
                Levels = levels.Select((entry, level) => new { Mesh = $"{Folder}/{figure.Name}/{i}.{level}.mesh", entry.Until }),
            }),
        };
    }

    static IEnumerable<string> Pieces(string outfit) => ["Head", "Hands", "Shoes", .. outfit.Split(' ')];

    static MeshData Join(Figure figure, IEnumerable<MeshData> pieces)
    {
        var vertices = new List<Vertex>();
        var indices = new List<uint>();
        var weights = new List<BoneWeights>();
        var head = figure.Bones.ToList().FindIndex(static bone => bone.Name == "Head");
        foreach (var piece in pieces)
        {
            var first = (uint)vertices.Count;
            // Hats don't bend: they are made as seen from the head.
            var isHat = piece.Weights.Length == 0;
            vertices.AddRange(isHat ? piece.Vertices.Select(vertex => vertex with { Position = vertex.Position + figure["Head"].Joint })
                : piece.Vertices);
            weights.AddRange(isHat ? Enumerable.Repeat(new BoneWeights((byte)head, 0, 0, 0, 255, 0, 0, 0), piece.Vertices.Length)
                : piece.Weights);
            indices.AddRange(piece.Indices.Select(index => first + index));
        }
        return new MeshData
        {
            Vertices = [.. vertices], Indices = [.. indices], Weights = [.. weights],
            BoneOffsets = [.. figure.Bones.Select(static bone => Matrix4x4.CreateTranslation(-bone.Joint))],
        };
    }
}
