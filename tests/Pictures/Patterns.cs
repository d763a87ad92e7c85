namespace PicturesTests;

/// What many screens repeat: head with tabs, choices, filters, goods, values, a result, a wheel, the phone.
public class Patterns : InterfacePicture
{
    protected override void Build()
    {
        ShowGround();
        Open("Patterns");
    }
}
