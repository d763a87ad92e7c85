/*
 * Draws one box in a tiny scene, breaks its shader or its mesh, and checks both the log and the
 * count of placeholders. The constructor builds the scene, and xUnit runs it anew for each test,
 * so log, folder and box are not shared between them. The log is subscribed to first, so that
 * messages from opening the stage onwards are collected too.
 */
using Xunit;

namespace PicturesTests;

/// <summary>Each fault in content is logged in one line with its place, and a placeholder is drawn.</summary>
public class BrokenThings
{
    readonly List<string> log = [];
    readonly string folder = Directory.CreateTempSubdirectory("shaders").FullName;
    readonly MeshRenderer shown;

    public BrokenThings()
    {
        Log.Written += (_, text, _) => log.Add(text);
        ShaderFiles.AddFolder(folder);
        Stage.Open(64, 64);
        new SceneObject("camera").Add<Camera>();
        shown = new SceneObject("shown").Add<MeshRenderer>();
        shown.Transform.Position = new Vector3(0, 0, 3);
        // The box is green, so blue in the middle of the picture can only come from the corrected
        // shader.
        shown.Mesh = new Mesh(MeshBuilder.Box(Vector3.One * 2, Color32.Rgb(0x00FF00)));
    }

    [Fact]
    public void A_faulty_shader_is_reported_and_works_after_its_correction()
    {
        var path = Path.Combine(folder, "Own.glsl");
        const string good = """
            #include "View.glsl"
            #ifdef VERTEX
            #include "Vertex.glsl"
            void main() { vec3 p, n; toWorld(p, n); gl_Position = viewProjection * vec4(p, 1.0); }
            #else
            out vec4 result;
            void main() { result = vec4(0, 0, 1, 1); }
            #endif
            """;
        // The word replaces the colour in the seventh line of the source and is declared nowhere,
        // hence the expected place `Own.glsl(7)`.
        File.WriteAllText(path, good.Replace("vec4(0, 0, 1, 1)", "blue"));
        shown.Material = new Material("Own");
        Stage.Step();
        Assert.Contains(log, text => text.Contains("Own.glsl(7)") && text.Contains("blue"));
        Assert.Equal(1, Graphics.Counters.Placeholders);

        File.WriteAllText(path, good);
        // Frames are drawn until the changed file has been picked up and no placeholder is left.
        // If that takes more than a minute, the loop gives up and the colour check decides.
        SpinWait.SpinUntil(() =>
        {
            Stage.Step();
            return Graphics.Counters.Placeholders == 0;
        }, TimeSpan.FromSeconds(60));
        Assert.Equal((0, 0, 255), Middle());
    }

    [Fact]
    public void A_mesh_with_invalid_indices_is_replaced()
    {
        var box = MeshBuilder.Box(Vector3.One * 2, Color32.Rgb(0x00FF00));
        // The number fits an unsigned 32-bit index but lies far beyond the few vertices of a box.
        box.Indices[5] = 4_000_000_000;
        shown.Mesh = new Mesh(box, "Model/House.glb");
        shown.Material = Material.Pane;
        Stage.Step();
        Assert.Contains(log, text => text.Contains("Model/House.glb") && text.Contains("4000000000"));
        Assert.Equal(1, Graphics.Counters.Placeholders);
    }

    (int, int, int) Middle()
    {
        var picture = Graphics.Read();
        // A pixel takes four bytes and rows follow each other: at 64 by 64 the middle is (32 * 64
        // + 32) * 4 = 8320.
        var at = (picture.Height / 2 * picture.Width + picture.Width / 2) * 4;
        return (picture.Pixels[at], picture.Pixels[at + 1], picture.Pixels[at + 2]);
    }
}
