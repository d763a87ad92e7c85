namespace PicturesTests;

/// <summary>The smallest picture test: a box, and a behaviour that turns it.</summary>
public class Turning : PictureTest
{
    protected override void Build()
    {
        ShowGround();
        Show(MeshBuilder.Box(Vector3.One, Color32.Rgb(0xF0573F)), new Vector3(0, 1, 0)).Object.Add<Turner>();
    }

    sealed class Turner : Behaviour
    {
        protected override void Update() => Transform.Turn(0, 90 * Time.Delta, 0);
    }
}
