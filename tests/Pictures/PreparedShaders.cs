/*
 * Warms up the listed shader variants, notes how many shaders are compiled, and then shows the
 * city, people, particles, night and a lamp. A shader that these need and the lists lack raises
 * the count, which must stay the same to the end.
 */
using Engine.Assets;
using Xunit;

namespace PicturesTests;

/// <summary>The shaders that the game compiles behind the title are all that it needs later.</summary>
public class PreparedShaders
{
    [Fact]
    public void No_shader_is_compiled_during_play()
    {
        Stage.Open();
        Graphics.Quality = Quality.Low;
        AssetStore.Open("city", new ContentFolder(PictureTest.BuildContent()));
        var camera = new SceneObject("Camera") { Tag = "MainCamera" }.Add<Camera>();
        camera.Transform.Position = new Vector3(-169.4f, 2.4f, -227);
        camera.Transform.LookAt(new Vector3(-163, 4, -170));
        // int.MaxValue asks for the whole collection in one call instead of in portions.
        foreach (var path in Load<ShaderVariantCollectionList>("Config/StartConfig/Generated_ShaderVariants_List.asset").svcFilePaths)
            Load<ShaderVariantCollection>(path).WarmUpProgressively(int.MaxValue);
        // One step runs before the count is taken, so what the bare scene compiles isn't charged
        // to play.
        Stage.Step();
        var before = Graphics.Counters.Compiled;

        CityPicture.Open(camera.Transform.Position);
        var near = camera.Transform.Position + camera.Transform.Forward * 4;
        foreach (var person in (string[])["Mina", "Leo"])
            Load<Template>($"People/{person}.prefab").Instantiate().Transform.Position = near;
        foreach (var material in (Material[])[Material.Spot, Material.Spark, Material.Plain])
            new SceneObject("smoke").Add<Particles>().Material = material;
        Stage.Run(0.5f);
        // Night and the lamp come only after half a second in the former light, so both are drawn.
        Graphics.Daylight = Daylight.Night;
        new SceneObject("lamp").Add<Lamp>().Transform.Position = near;
        Stage.Run(1);
        Assert.Equal(before, Graphics.Counters.Compiled);
        // An unchanged count proves nothing if little was drawn, hence the lower bound on draws.
        Assert.True(Graphics.Counters.Draws > 50);

        static T Load<T>(string address) where T : class => AssetStore.Default.LoadNow(address).Get<T>()!;
    }
}
