namespace PicturesTests;

/// What many screens repeat: head with tabs, choices, filters, goods, values, a result, a wheel, the phone.
public class Patterns : InterfacePicture
{
    protected override void Build()
    {
        ShowGround();
        for (var i = 0; i < 7; i++)
            Show(MeshBuilder.Box(Vector3.One, Color32.Rgb(0xF0573F + i * 0x0A2818)), new Vector3(i * 1.3f - 4, 0.5f + i % 3, i % 2 * 3));
        Open("Patterns");
    }
}
