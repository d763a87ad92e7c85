namespace PicturesTests;

/// <summary>The sun lights the scene also at settings without shadows.</summary>
public class WithoutShadows : PictureTest
{
    protected override void Build()
    {
        Graphics.Quality = Graphics.Quality with { ShadowMapSize = 0 };
        ShowGround();
        Show(MeshBuilder.Box(new Vector3(1.6f), Color32.Rgb(0x3F8F8C)), new Vector3(0, 0.8f, 0));
    }
}
