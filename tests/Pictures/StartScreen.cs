/*
 * Puts the layout Start/StartScreen in front of the plain ground.
 */
namespace PicturesTests;

public class StartScreen : InterfacePicture
{
    protected override void Build()
    {
        ShowGround();
        Place("Start/StartScreen");
    }
}
