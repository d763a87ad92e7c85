using PicturesTests.Walking;

namespace PicturesTests;

/// <summary>The player takes out the phone and looks at its apps.</summary>
public class PhoneInHand : CoursePicture
{
    protected override Picture Take()
    {
        TestGround.Enter(content, new Vector3(0, 0.02f, -8));
        TestGround.WaitFor(PlayHud.Open());
        TestGround.WaitFor(MuiPhoneTool.CreateInstance());
        Stage.Run(1);
        MuiPhoneTool.Toggle();
        Stage.Run(0.2f);
        var rising = Graphics.Read();
        Stage.Run(1.5f);
        return Sheet.Of([rising, Graphics.Read()], 1);
    }
}
